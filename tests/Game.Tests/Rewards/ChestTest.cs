/*
 * Sets up the game for tests of the reward chest and gives them short ways to arrange and read it.
 * Open must come first, since it starts the device, loads the catalogue and builds the shore and
 * HUD on which dialogs are shown. After it, helpers set level and purse, add awards or caught fish
 * straight to the saved data, and drive the chest through scripted steps.
 */
using System.Text.Json.Nodes;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik.Tests.Rewards;

/// <summary>The real chest and catalogue over a bare scene with the HUD, played by a hand but not drawn.</summary>
public abstract class ChestTest : DeviceTest
{
    protected sealed class Shore : SceneController
    {
        public override string NotificationName => "ShoreLoaded";
        public override MusicSituation MusicSituation => MusicSituation.None;
    }

    protected SceneController Owner { get; private set; } = null!;
    /// <summary>
    /// Null while no chest is open, so tests that expect it closed read ClaimDialog.Current
    /// instead.
    /// </summary>
    protected static ClaimDialog Chest => ClaimDialog.Current!;
    protected Currency Silver => Game.Currency.Basic;
    protected Currency Pearls => Game.Currency.Premium;

    /// <summary>
    /// The change edits the catalogue's JSON as it is loaded, so a test can alter a goal before
    /// anything reads it.
    /// </summary>
    protected void Open(Action<JsonNode>? change = null)
    {
        Start();
        Clock.IsStepped = true;
        PrepareScreens();
        UseRealCatalogue(change);
        AppAdManager.Initialize();
        Vantor.Ui.AbstractDialog.InitializeWithDialogPrefab(Dialog.MakeTemplate());
        Game.Tutorials.SkipTutorials();
        Owner = new Shore();
        Scenes.Persistent.Add(new SceneObject("Shore", Owner));
        Scenes.Persistent.Add(new SceneObject("Overlay", new Overlay { Owner = Owner }));
        World.Step(2);
    }

    /// <summary>Makes a player who is far from the next level, and has room in the purse.</summary>
    protected void BeVeteran()
    {
        Game.Prestor.SetLevel(30);
        Game.GameData.Player.Prestor = PrestorCalculator.TotalPrestorForLevel(30);
        Game.GameData.Player.LastLevelUpDisplayed = 30;
        Silver.Spend(Silver.Balance, null);
    }

    protected void HavePearls(int count)
    {
        // Empties the purse first, so the player ends with exactly the given count.
        Pearls.Spend(Pearls.Balance, null);
        Pearls.AwardInGame(count, null);
    }

    protected UnclaimedAwardData Earn(string challenge = "Basic_Any")
    {
        var award = new UnclaimedAwardData(Challenge.Find(challenge)!, Noon);
        Game.GameData.UnclaimedAwards.Add(award);
        return award;
    }

    protected FishCaughtData.FishCaughtEntry Keep(int slot, FishSize.Level size, TimeSpan left)
    {
        var fish = new FishCaughtData.FishCaughtEntry(new(VeveduZoz.Instance.Fish.Get("largemouthbass"), new(size, .5f)), null, Now);
        // Moves the catch back so that the given time is left. With a wait of 4 hours and 1 hour
        // left, the catch lies 3 hours back; with zero left, the wait is just over.
        fish.DateCaught += left - TidehaulManager.TotalWaitTimeForFish(fish);
        return Game.GameData.Fish.RecentCatches[slot] = fish;
    }

    /// <summary>
    /// Leaves out inactive widgets, so rows of a hidden section are not counted.
    /// </summary>
    protected static T[] Seen<T>()
        where T : Widget => [.. Chest.Object.GetAllBelow<T>(includeInactive: false)];

    protected static void Play(params string[] steps) => Hand.Play(steps);

    protected static string Press(string what) => $"press \"{what}\"";

    protected static string Await(string what) => $"wait-for \"{what}\" 30";
}
