/*
 * Checks which sound an award makes when it is claimed, judged by the money in it. The constructor
 * installs a small catalogue first, then each case parses an award from JSON and compares the
 * chosen sound.
 */
using Vantor.Saving;

namespace Halvik.Tests;

public class ShopTests : SavedGameTest
{
    /// <summary>
    /// xUnit constructs the class anew for each case, so the catalogue is in place before an award
    /// is parsed. The last case names an item from this inventory.
    /// </summary>
    public ShopTests() =>
        UseCatalogue(
            """
            {"values": {"Currency": {"Basic": {"Max": 1000}}, "StoreItem": {"rod_fine": {"Unlocked": 4}, "secret": {"Hidden": 1}}},
             "inventory": [{"id": "rod_old", "type": "rod", "gameResources": "x"}, {"id": "rod_fine", "type": "rod", "gameResources": "x"}, {"id": "line", "type": "line", "name": "Line 4 Pound"}],
             "iap": [{"id": "euro", "productID": "euro", "price": "$1"}],
             "store": [
                {"id": "rod_fine", "type": "bundle", "tags": ["rod"], "price": "¢30", "contents": {"inv": ["rod_fine"]}},
                {"id": "rod_old", "type": "bundle", "tags": ["rod"], "price": "¢120", "contents": {"inv": ["rod_old"]}},
                {"id": "secret", "type": "bundle", "tags": ["rod"], "price": "¢1", "contents": {"inv": ["rod_old"]}},
                {"id": "bought", "type": "bundle", "tags": ["rod"], "iapID": "euro", "contents": {"inv": ["rod_old"]}},
                {"id": "spool", "type": "bundle", "tags": ["line"], "price": "¢8", "contents": {"dur": [{"id": "line", "amt": 10}]}}]}
            """
        );

    /// <summary>
    /// Pearls win over silver when an award holds both. The nested "tf" award sounds like plain
    /// silver, and items without money give null, meaning no sound.
    /// </summary>
    [Theory]
    [InlineData("""{"Basic": 5}""", SoundEffect.RewardsClaimBasicCurrency)]
    [InlineData("""{"Basic": 5, "Premium": 1}""", SoundEffect.RewardsClaimPremiumCurrency)]
    [InlineData("""{"tf": {"typ": "bas", "amt": 50, "pay": 10}}""", SoundEffect.RewardsClaimBasicCurrency)]
    [InlineData("""{"inv": ["line"]}""", null)]
    public void An_award_sounds_like_its_money(string award, SoundEffect? sound) =>
        Assert.Equal(sound, AwardSoundManager.SoundOf(Award(award)));
}
