using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// What offer walls have credited since the game was installed. They report totals, which are given to every save game that
/// becomes the current one.
/// </summary>
public static class OfferWallCredits
{
    /// <summary>The total before any was reported.</summary>
    public const int Unknown = -1;

    static SecureValue tapjoyTotal = Unknown,
        ironSourceTotal = Unknown;

    static OfferWallCredits() => FreshStart.Add(() => (tapjoyTotal, ironSourceTotal) = (Unknown, Unknown));

    public static int TapjoyCurrency => tapjoyTotal;

    internal static void Listen() =>
        NotificationCenter.DefaultCenter.AddObserver(Credited, IronSourceManager.OfferWallPointsUpdatedNotification);

    public static void SetTapjoyCurrency(int newTotalCurrency)
    {
        tapjoyTotal = newTotalCurrency;
        Tell(SaveGameExtensions.CurrentSaveGame);
    }

    /// <summary>Takes a new credit. Until a total is known it is ignored, as that will include it.</summary>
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

    /// <summary>Takes a report; one whose numbers do not add up is ignored.</summary>
    static void Credited(Notification note)
    {
        var (credits, total) = (
            note.UserInfo.Get(IronSourceManager.CreditsKey, 0),
            note.UserInfo.Get(IronSourceManager.TotalCreditsKey, 0)
        );
        if (!note.UserInfo.Get(IronSourceManager.TotalCreditsFlag, false) && ironSourceTotal >= 0 && ironSourceTotal + credits != total)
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
