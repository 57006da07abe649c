using Vantor.Config;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Turns the day's luck values into prizes. The same luck gives the same angler the same prize.</summary>
public sealed class PickOnePrizes
{
    /// <summary>The values of `size` in a payout.</summary>
    public const int Small = 0,
        Big = 1;

    /// <summary>The items that in a payout stand for any lure that the player can buy, and for any licence that the player lacks.</summary>
    const string AnyLure = "lure_classicdrifter",
        AnyLicense = "minnetonkaLicense";
    const int LevelWithoutSave = 4;

    readonly SaveGame? saveGame;

    /// <summary>Draws for a player; without a save game the placeholders stay as they are.</summary>
    public PickOnePrizes(SaveGame? saveGame)
    {
        this.saveGame = saveGame;
        saveGame?.AddToContext(Context);
        Context["repFactor"] = (double)MathF.Round(((saveGame?.GameData.Player.Level ?? LevelWithoutSave) + 10) / 10f);
    }

    public EvaluatorVariables Context { get; } = [];

    /// <summary>The size of an option's payout; the first one draws from the big payouts.</summary>
    public static int SizeOf(int index) => index == 0 ? Big : Small;

    /// <summary>The prize for a luck value; empty when no payout of that size has any weight.</summary>
    public AwardData GetAward(float luck, int size)
    {
        if (ChoosePayout(luck, size) is not var (payout, weight, target))
            return [];
        Context["luck"] = Mathd.InverseLerp(0, weight, target);
        var prize = payout.GetAward(Context);
        if (saveGame != null)
        {
            var dice = new Random(unchecked((int)(long)(target * 1_000_000)));
            ReplaceLure(prize, saveGame, dice);
            ReplaceLicense(prize, saveGame, dice);
        }
        RoundMoney(prize);
        return prize;
    }

    /// <summary>Chooses a payout by its weight. The target is how far the luck reaches into the chosen one.</summary>
    public (PayoutMatrix.Payout Payout, double Weight, double Target)? ChoosePayout(float luck, int size)
    {
        var kept = VeveduZoz
            .Instance.DailySpin.GetAllPayouts()
            .Select(payout => (Payout: payout, Has: GetParameters(payout, Context)))
            .Where(one => one.Has.Size == size && one.Has.Weight > 0)
            .ToList();
        var target = kept.Sum(static one => one.Has.Weight) * luck;
        foreach (var (payout, (weight, _)) in kept)
        {
            // Because of rounding the target may lie beyond the last payout.
            if (target <= weight || ReferenceEquals(payout, kept[^1].Payout))
                return (payout, weight, target);
            target -= weight;
        }
        return null;
    }

    /// <summary>
    /// The weight and the size of a payout, which its condition sets as variables; the value of the condition itself does not
    /// count.
    /// </summary>
    public static (double Weight, int Size) GetParameters(PayoutMatrix.Payout payout, EvaluatorVariables context)
    {
        (context["weight"], context["size"]) = (0d, 0d);
        payout.Applies(context);
        return (Convert.ToDouble(context["weight"]), (int)Convert.ToDouble(context["size"]));
    }

    void ReplaceLure(AwardData prize, SaveGame angler, Random dice)
    {
        if (prize.GetInventory(AnyLure) is not { } entry)
            return;
        var lures = VeveduZoz
            .Instance.Inventory.OfType<Lure>()
            .Where(lure => lure.GetStoreItemAtIndex(0)?.CanPurchase(angler, Context) == true);
        entry.ItemID = lures.ToList().RandomElement(dice)?.ID ?? AnyLure;
    }

    /// <summary>
    /// Turns the placeholder for a license into one that the player lacks, which is then the only prize. A player who has them
    /// all gets the rest.
    /// </summary>
    static void ReplaceLicense(AwardData prize, SaveGame angler, Random dice)
    {
        if (!prize.Remove(prize.GetExpirable(AnyLicense)))
            return;
        var lakes = VeveduZoz.Instance.Lakes.Where(lake =>
            lake.License != null
            && angler.Lakes.GetPermanentLakeStatus(lake) != LakeData.LocationStatus.Locked
            && !angler.Lakes.HasLicenseForLake(lake)
        );
        if (lakes.ToList().RandomElement(dice) is not { } chosen)
            return;
        prize.Clear();
        prize.AddExpirable(chosen.LicenseID!);
    }

    static void RoundMoney(AwardData prize)
    {
        foreach (var type in Enum.GetValues<CurrencyType>())
            if (prize.GetCurrency(type) is { } money and not AwardEntryBasicCurrencyPercent && money.Amount >= 10)
            {
                prize.Remove(money);
                prize.AddCurrency(type, RoundAmount(money.Amount));
            }
    }

    /// <summary>Rounds an amount: from 10 on to fives, from 100 on to tens or twenty-fives, whichever is nearer.</summary>
    static int RoundAmount(int amount)
    {
        if (amount < 100)
            return To(5);
        return Math.Abs(To(10) - amount) < Math.Abs(To(25) - amount) ? To(10) : To(25);

        int To(int multiple) => (int)MathUtilities.RoundMultiple(amount, multiple);
    }
}
