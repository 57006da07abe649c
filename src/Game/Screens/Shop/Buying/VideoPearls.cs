using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>Gives the pearls for a video that was watched to its end. The loader of the video saves the game.</summary>
public static class VideoPearls
{
    /// <summary>Gives the pearls. The source also names the catalogue's values "SOURCE.Premium.Min" and "SOURCE.Premium.Max".</summary>
    public static void Give(ISaveGameBase saveGame, string source)
    {
        var (min, max) = (Limit("Min"), Limit("Max"));
        var amount = GlobalRandom.Range(Math.Min(min, max), Math.Max(min, max) + 1);
        MessageQueueManager.Instance.GameMessages.QueueAlert(
            $"You've received {CurrencyType.Premium.ToString(amount, shortStr: false)}!",
            null
        );
        var award = new AwardData().AddPremiumCurrency(amount);
        award.ApplyAwards(saveGame, source);
        AwardSoundManager.PlaySoundForClaimingAward(award);

        int Limit(string name) => Math.Max(0, VeveduZoz.Instance.GetIntValue($"{source}.Premium.{name}", null, 1));
    }
}
