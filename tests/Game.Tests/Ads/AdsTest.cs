using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Ads;

/// <summary>The game's advertisements with their stand-ins, played by a hand but not drawn.</summary>
public abstract class AdsTest : DeviceTest
{
    protected LocalAds Advertisers { get; private set; } = null!;
    protected int Pearls => Game.Currency.Premium.Balance;
    protected static FilmWindow? Film =>
        Scenes.Persistent.Roots.Select(static root => root.Get<FilmWindow>()).LastOrDefault(film => film != null);

    /// <summary>Starts the game, as after a crash: nothing is saved that was not saved before.</summary>
    protected void Launch(AdMode mode = AdMode.Film)
    {
        Start();
        (Clock.IsStepped, Network.Condition) = (true, NetworkCondition.Down);
        GameFeatures.Register();
        UseRealCatalogue();
        Dialogs.Open();
        AdDoors.Network = Advertisers = new LocalAds(mode);
        AppAdManager.Initialize();
        Do("wait 1");
    }

    /// <summary>Plays steps of a script, with " · " between them.</summary>
    protected static void Do(string steps) => Hand.Play(steps.Replace('\'', '"').Split(" · "));
}
