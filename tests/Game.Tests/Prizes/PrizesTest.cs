using Halvik.Desktop;
using Halvik.Tests.Ads;
using Vantor.Engine;

namespace Halvik.Tests.Prizes;

/// <summary>An angler of level 3 on the globe, where every video is over at once.</summary>
public abstract class PrizesTest : AdsTest
{
    protected int Silver => Game.Currency.Basic.Balance;

    /// <summary>Starts the game, as after a crash, so many hours after the first start.</summary>
    protected void Arrive(AdMode videos = AdMode.Ok, double hoursLater = 0)
    {
        Launch(videos);
        Now = Noon.AddHours(hoursLater);
        if (!Game.Tutorials.TutorialLakeFinished())
        {
            Game.Tutorials.SkipTutorials();
            Game.Prestor.SetLevel(3);
            Game.GameData.Player.LastLevelUpDisplayed = 3;
            Manager.SaveData(synchronize: false);
        }
        SceneLoadHelper.Load(GlobeMapController.Request(), Game);
        Do("wait .5");
    }

    protected void FillTheJar() => Game.Currency.Basic.AwardInGame(Game.Currency.Basic.BalanceDistanceToMax, "test");

    protected static T? OnScreen<T>()
        where T : Component =>
        Scenes.Persistent.Roots.SelectMany(static root => root.GetAllBelow<T>()).LastOrDefault(static one => one.Exists());
}
