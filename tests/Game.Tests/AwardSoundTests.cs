/*
 * Checks which sound an award picks from its content: premium money wins over basic money in the
 * same award, and an award with only an item gives null.
 */
namespace Halvik.Tests;

public class AwardSoundTests : SavedGameTest
{
    [Theory]
    [InlineData("""{"Basic": 5}""", SoundEffect.RewardsClaimBasicCurrency)]
    [InlineData("""{"Basic": 5, "Premium": 1}""", SoundEffect.RewardsClaimPremiumCurrency)]
    [InlineData("""{"tf": {"typ": "bas", "amt": 50, "pay": 10}}""", SoundEffect.RewardsClaimBasicCurrency)]
    [InlineData("""{"inv": ["lure_a"]}""", null)]
    public void An_award_sounds_like_its_money(string award, SoundEffect? sound) =>
        Assert.Equal(sound, AwardSoundManager.SoundOf(Award(award)));
}
