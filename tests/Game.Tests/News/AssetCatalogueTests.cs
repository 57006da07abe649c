/*
 * Checks how JSON from outside is merged into the typed catalogue and applied to single objects.
 * Override feeds the catalogue as a successful download would, and the tests then read order,
 * names, prices and dates from its collections. Entries that make no sense have to drop out
 * without harming their neighbours.
 */
using Vantor.Config;
using Vantor.Config.Engine;
using Vantor.Util;

namespace Halvik.Tests.News;

public sealed class AssetCatalogueTests : SavedGameTest
{
    readonly EngineAppConfiguration catalogue = new();

    void Override(string json) => catalogue.HandleSuccessfulConfigOverride(Json.ParseObject(json)!);

    [Fact]
    public void New_items_find_their_place_and_can_be_bought()
    {
        Override(
            """
            {"New": {"Inventory": {"red fly": {}, "spoon": {}},
                     "Expirables": {"pass": {"_ItemClass": "DurationItem", "Duration": "90.5"}, "evil": {"_ItemClass": "System.Object"}},
                     "Store": {"kit": {"PriceString": "2 + 1", "Currency": "Basic", "Inventory": ["red fly", "unknown"], "Available": "1"}}}}
            """
        );
        // The jig asks for a place after "red fly" and so lands before the spoon. The key
        // "red_fly" reaches the item whose ID has a space.
        Override("""{"New": {"Inventory": {"jig": {"_After": "red fly"}}}, "Inventory": {"red_fly": {"DisplayName": "Red Fly"}}}""");
        Assert.Equal(["red fly", "jig", "spoon"], catalogue.Inventory.Select(static item => item.ID));
        Assert.Equal("Red Fly", catalogue.Inventory.Get("red fly")!.Name);
        // Only the pass is left, because "System.Object" is no class for an item here. Its
        // duration, given as text, counts in seconds.
        Assert.Equal(Noon.AddSeconds(90.5), Assert.Single(catalogue.Expirables).CalculateExpirationDate(Noon));

        ConfigManager.Instance.App = catalogue;
        Save.Currency.Basic.AwardInGame(10, null);
        int before = Save.Currency.Basic.Balance;
        catalogue.Inventory.Get("red fly")!.GetStoreItem(Save)!.Purchase(Save, null);
        // The price "2 + 1" is worked out to 3. The unknown item in the kit does not prevent the
        // purchase.
        Assert.Equal(before - 3, Save.Currency.Basic.Balance);
        Assert.True(Save.Inventory.OwnAny("red fly"));
    }

    [Fact]
    public void Lists_grow_arrays_do_not_and_a_wrong_value_costs_only_itself()
    {
        var item = new StoreItem { Tags = ["a"] };
        var values = Json.ParseObject(
            """{"Currency": "Gold", "Tags": {"0": "b", "3": "c"}, "Currencies": {"1": {"Currency": 1, "Amount": "42"}}, "other": 1}"""
        )!;
        // Entries that were applied are taken out of values, so what remains was refused or
        // unknown. The array keeps its length of one, so index 3 is dropped, while the list grows
        // to reach index 1 and gets an entry with amount 0 in front.
        Configuration.ApplyDictionary(item, values);
        Assert.Equal(["b"], item.Tags);
        Assert.Equal([0, 42], item.Currencies.Select(static money => (int)money.Amount));
        Assert.Equal(["Currency", "other"], values.Keys);
    }

    [Fact]
    public void Remote_values_bring_an_update_prompt_that_the_settings_lack()
    {
        ConfigManager.Instance.PublishSuccessfulFetch(
            Json.ParseObject("""{"UpdateManager": {"Version_9_0_0": {}, "RequestUpdate": {"ToAppVersion": "9.0.0"}}}""")!
        );
        var update = VantorConfiguration.Current.UpdateManager!;
        // The key "Version_9_0_0" is read as 9.0.0, the same version that the request names.
        Assert.Equal(Assert.Single(update.Versions).Key, update.RequestUpdate!.ToAppVersion);
    }
}
