using Vantor.Saving;

/// How it sounds when an award is handed out.
public static class AwardSoundManager
{
    /// Pearls drown out silver. Other things make no sound.
    public static void PlaySoundForClaimingAward(AwardData? award)
    {
        if (Holds(award, CurrencyType.Premium))
            SoundManager.PlaySound(SoundEffect.RewardsClaimPremiumCurrency);
        else if (Holds(award, CurrencyType.Basic))
            SoundManager.PlaySound(SoundEffect.RewardsClaimBasicCurrency);
    }

    static bool Holds(AwardData? award, CurrencyType type) =>
        award?.GetCurrency(type) != null || award?.OfType<AwardEntryTrustFund>().Any(fund => fund.Currency == type) == true;
}
