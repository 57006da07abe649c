/*
 * Checks the order of lures in the shop and the wording of gear names and descriptions. The lure
 * test sells from a small catalogue of its own and asks LureShelf for the order, the seller and
 * the unlock level. The two tests of units first make Save the current save game, since the texts
 * they read take no save as an argument but follow its ImperialUnits preference.
 */
namespace Halvik.Tests.Shop;

public class ShelfTests : SavedGameTest
{
    [Fact]
    public void Owned_lures_come_first_even_when_sold_no_more_and_equal_levels_keep_the_catalogue_order()
    {
        // Lure "a" is sold twice, at levels 4 and 3, and the lower one counts, so it stands behind
        // "c" and "b", which have no level. Those two keep the order of the store, not of the
        // inventory. "old" is owned but has no seller.
        var catalogue = UseCatalogue(
            """
            {"values": {"StoreItem": {"a": {"Unlocked": 4}, "a3": {"Unlocked": 3}}},
             "inventory": [{"id": "a", "type": "lure", "gameResources": "x"}, {"id": "b", "type": "lure", "gameResources": "x"},
                           {"id": "c", "type": "lure", "gameResources": "x"}, {"id": "old", "type": "lure", "gameResources": "x"}],
             "store": [{"id": "a", "type": "bundle", "tags": "lure", "price": "¢1", "contents": {"inv": "a"}},
                       {"id": "a3", "type": "bundle", "tags": "lure", "price": "¢1", "contents": {"inv": "a"}},
                       {"id": "c", "type": "bundle", "tags": "lure", "price": "¢1", "contents": {"inv": "c"}},
                       {"id": "b", "type": "bundle", "tags": "lure", "price": "¢1", "contents": {"inv": "b"}},
                       {"id": "lost", "type": "bundle", "tags": "lure", "price": "¢1", "contents": {"inv": "lost"}}]}
            """
        );
        Save.Inventory.AwardInGame("old", 1);
        var shelf = new LureShelf(Save, catalogue.Store.OfType<HalvikStoreItemBundle>());
        var lures = shelf.Sorted();
        Assert.Equal(["old", "c", "b", "a"], lures.Select(static lure => lure.ID));
        Assert.Null(shelf.SellerOf(lures[0]));
        Assert.Equal((null, 3), (shelf.UnlockLevelOf(lures[1]), shelf.UnlockLevelOf(lures[3])));
    }

    /// <summary>
    /// 6'6" is 78 inches, times 2.54 cm makes 1.98 m. The comma belongs to the number: 1,200 lbs
    /// times 0.4536 is 544.3 kg.
    /// </summary>
    [Theory]
    [InlineData(true, "6'6\" long, for 8 lbs", "6'6\" long, for 8 lbs")]
    [InlineData(false, "6'6\" or 7' long", "1.98m or 2.13m long")]
    [InlineData(false, "Holds 1,200 lbs", "Holds 544.3 kg")]
    public void Descriptions_are_read_in_the_player_s_units(bool imperial, string written, string read)
    {
        Vantor.Saving.SaveGameExtensions.CurrentSaveGame = Save;
        Save.PreferencesData.ImperialUnits = imperial;
        Assert.Equal(read, GearFacts.GetDescriptionWithCorrectUnit(written));
    }

    [Fact]
    public void A_line_s_name_has_its_strength_in_the_player_s_units()
    {
        Vantor.Saving.SaveGameExtensions.CurrentSaveGame = Save;
        var line = new FishingLine(new Vantor.Util.ObjectDictionary { ["id"] = "line", ["name"] = "Strandix 10 Pound" }, 0);
        Assert.Equal("Strandix 10 Pound", line.Name);
        // The same object must change its name, so the name cannot be fixed at construction.
        Save.PreferencesData.ImperialUnits = false;
        Assert.Equal("Strandix 4.5 kg", line.Name);
    }

    /// <summary>
    /// Whole words are compared: "10 Pound" and "15 Pound" share a 1 that must not enter the title.
    /// </summary>
    [Theory]
    [InlineData("Ropewalker", "Ropewalker 10 Pound", "Ropewalker 15 Pound")]
    [InlineData("Ropewalker", "Ropewalker 2.3 kg", "Ropewalker 2.7 kg")]
    [InlineData("Lone 4 Pound", "Lone 4 Pound")]
    [InlineData("Braid", "Braid", "Braid Plus")]
    public void A_family_of_lines_is_called_what_its_names_share(string title, params string[] names) =>
        Assert.Equal(title, ShopPageFishingLine.TitleOf(names));
}
