using Vantor.Config;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Fills a save game with the long names and large numbers of a player who has been everywhere, for which screens must have
/// room.
/// </summary>
public static class RichSave
{
    const int Level = 60;

    /// <summary>Always the same, so that another fish or challenge in the catalogue changes no screen of its neighbours.</summary>
    const string LegendsName = "The Way of the Old Big Earl",
        ChallengeID = "Monster_4";

    public static void Fill(SaveGame save)
    {
        save.Tutorials.SkipTutorials();
        var player = save.GameData.Player;
        player.PlayerName = "Wilhelmina Westerholm";
        save.Prestor.SetLevel(Level);
        save.Prestor.ApplyAwardsForLevelUp();
        player.LastLevelUpDisplayed = Level;

        var belongings = new AwardData().AddBasicCurrency(2_000).AddPremiumCurrency(12_345).AddTournamentPoints(4_321);
        foreach (var lure in VeveduZoz.Instance.Inventory.OfType<Lure>().Where(static lure => lure.GetStoreItem(null) != null))
            belongings.AddInventory(lure.ID, 25);
        foreach (var lake in VeveduZoz.Instance.Lakes.Where(static lake => lake.License != null))
        {
            belongings.AddExpirable(lake.LicenseID!);
            CatchLegends(save, lake);
        }
        belongings.ApplyWhatFits(save, "sample");
    }

    static void CatchLegends(SaveGame save, Lake lake)
    {
        foreach (var location in lake.GetLocations())
        {
            save.Challenges.SetActiveChallenge(location, Challenge.Find(ChallengeID)!);
            var outing = new SoloGame(save, lake, location, GameTime.Now);
            foreach (var species in location.GetFishInLocation().Select(id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>())
            {
                var fish = new FishEntry(species, new FishSize(FishSize.Level.Legendary, .9f));
                outing.UpdateRecord(fish, LegendsName);
                save.Tidehaul.SaveFishForLaterRedemptionInAnySlot(fish, outing);
            }
        }
    }
}
