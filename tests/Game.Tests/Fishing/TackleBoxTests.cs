/*
 * Checks which gear TackleBox hands out and offers at a freshwater lake and at sea, with one save
 * shared by the games that At creates.
 */
using Vantor.Config.File;
using Vantor.Engine;

namespace Halvik.Tests.Fishing;

public class TackleBoxTests : CleanTest
{
    readonly SaveGame save = SaveGame.CreateNew();

    TackleBox At(string lakeID, out Game game)
    {
        var lake = VeveduZoz.Instance.Lakes.Get(lakeID)!;
        game = new SoloGame(save, lake, lake.GetLocations()[0], new DateTime(2026, 6, 1));
        return new TackleBox(game, save);
    }

    [Fact]
    public void AnEmptyBoxIsFilledSoThatTheGameGoesOn()
    {
        var box = At("lakeMinnetonka", out var game);
        // Takes more than anyone owns, so that nothing is left whatever a new save begins with.
        foreach (var item in VeveduZoz.Instance.Inventory)
            save.Inventory.Subtract(item.ID, int.MaxValue);
        Assert.Equal("Free Gear!", box.Refill()?.Title);
        // The first refill supplied what was lacking, so the second has nothing to tell.
        Assert.Null(box.Refill());
        Assert.Equal((1, 5), (save.Inventory["lure_classicdrifter"], save.Inventory["line_strandix4"]));
        Assert.Equal("line_strandix4", game.Player.SelectedLine!.ID);
    }

    [Fact]
    public void TheSeaHasGearOfItsOwn()
    {
        save.Inventory.AwardInGame("rod_spinner1", 1);
        save.Inventory.AwardInGame("reel_spinner1", 1);
        var box = At("lakeGulfOfMexico", out var game);
        // The freshwater rod just awarded is not offered at sea.
        Assert.Empty(box.GetChoices(GearKind.Rod));
        Assert.True(box.TakeFirstSaltwaterGear());
        Assert.False(box.TakeFirstSaltwaterGear());
        box.Refill();
        Assert.Equal(
            ("rod_offshore1", "reel_offshore1", "line_saltwater40"),
            (game.Player.SelectedRod!.ID, game.Player.SelectedReel!.ID, game.Player.SelectedLine!.ID)
        );
        box.Choose((InventoryItem)box.GetChoices(GearKind.Rod).Single());
        // A choice at sea is remembered apart from the freshwater one, which stays empty.
        Assert.Equal(("rod_offshore1", ""), (save.PreferencesData.LastSelectedSaltwaterRod, save.PreferencesData.LastSelectedRod));
        Assert.Equal("rod_spinner1", Assert.Single(At("lakeMinnetonka", out _).GetChoices(GearKind.Rod)).ID);
    }
}
