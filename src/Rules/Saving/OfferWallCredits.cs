using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>
/// What offer walls have credited since the game was installed. They tell totals, which every game that becomes current gets.
/// </summary>
public static class OfferWallCredits
{
    const string CreditedNotification = "OfferWallAdCredited";

    /// <summary>Not told yet.</summary>
    const int Unknown = -1;

    static SecureValue tapjoyTotal = Unknown,
        ironSourceTotal = Unknown;

    static OfferWallCredits() => FreshStart.Add(() => (tapjoyTotal, ironSourceTotal) = (Unknown, Unknown));

    public static int TapjoyCurrency => tapjoyTotal;

    internal static void Listen() => NotificationCenter.DefaultCenter.AddObserver(Credited, CreditedNotification);

    public static void SetTapjoyCurrency(int newTotalCurrency)
    {
        tapjoyTotal = newTotalCurrency;
        Tell(SaveGameExtensions.CurrentSaveGame);
    }

    /// <summary>Says nothing until a total is known, which will include it.</summary>
    public static void UpdateTapjoyCurrency(int newDeltaCurrency)
    {
        if (tapjoyTotal >= 0)
            SetTapjoyCurrency(Counter.Add(tapjoyTotal, newDeltaCurrency));
    }

    public static void UpdateIronSourceCurrency(int newDeltaCurrency)
    {
        if (ironSourceTotal < 0)
            return;
        ironSourceTotal = Counter.Add(ironSourceTotal, newDeltaCurrency);
        Tell(SaveGameExtensions.CurrentSaveGame);
    }

    /// <summary>A report that does not add up is not believed.</summary>
    static void Credited(Notification note)
    {
        var (credits, total) = (note.UserInfo.Get("credits", 0), note.UserInfo.Get("totalCredits", 0));
        if (!note.UserInfo.Get("totalCreditsFlag", false) && ironSourceTotal >= 0 && ironSourceTotal + credits != total)
        {
            EngineLog.Assert(
                false,
                $"Inconsistency between IronSource and our reports of total credits earned! IronSource: {total}. Our total: {ironSourceTotal}{credits}"
            );
            return;
        }
        ironSourceTotal = total;
        Tell(SaveGameExtensions.CurrentSaveGame);
    }

    internal static void Tell(ISaveGameBase? game)
    {
        if (tapjoyTotal >= 0)
            game?.Currency.Premium.UpdateTotalAwardedFromTapjoyOffers(tapjoyTotal);
        if (ironSourceTotal >= 0)
            game?.Currency.Premium.UpdateTotalAwardedFromIronSourceOffers(ironSourceTotal);
    }
}
