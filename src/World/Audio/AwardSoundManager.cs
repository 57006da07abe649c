using Vantor.Saving;

namespace Halvik;

/// <summary>Plays the sound of an award when it is handed out.</summary>
public static class AwardSoundManager
{
    public static void PlaySoundForClaimingAward(AwardData? award)
    {
        if (SoundOf(award) is { } sound)
            SoundManager.PlaySound(sound);
    }

    /// <summary>The sound of an award: that of pearls, or else of silver. Other things make no sound.</summary>
    public static SoundEffect? SoundOf(AwardData? award) =>
        Holds(award, CurrencyType.Premium) ? SoundEffect.RewardsClaimPremiumCurrency
        : Holds(award, CurrencyType.Basic) ? SoundEffect.RewardsClaimBasicCurrency
        : null;

    static bool Holds(AwardData? award, CurrencyType type) =>
        award?.GetCurrency(type) != null || award?.OfType<AwardEntryTrustFund>().Any(fund => fund.Currency == type) == true;
}
