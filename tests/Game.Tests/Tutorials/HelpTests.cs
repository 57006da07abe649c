using Halvik.Tests.Fishing;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;
using Name = TutorialManager.Name;

namespace Halvik.Tests.Tutorials;

public class HelpTests : LakeTest
{
    readonly SaveGame save;

    public HelpTests()
    {
        StartGame(seed: 1);
        save = HalvikSaveManager.Instance!.CurrentSaveGame;
    }

    TutorialManager Help => save.Tutorials;

    void KnowAllBut(Tutorial tutorial, int level)
    {
        Help.SkipToLevel(level);
        Help.SetHasSeenTutorial(tutorial, false);
    }

    [Theory]
    [InlineData(Tutorial.RescueHotspot, 1, false)]
    [InlineData(Tutorial.RescueHotspot, 2, true)]
    [InlineData(Tutorial.RescueHotspot, 5, true)]
    [InlineData(Tutorial.RescueHotspot, 6, false)]
    [InlineData(Tutorial.ToFirstGame, 4, true)]
    [InlineData(Tutorial.ToFirstGame, 5, false)]
    [InlineData(Tutorial.HowToShop, 1, false)]
    [InlineData(Tutorial.ClaimDialog, 1, false)]
    [InlineData(Tutorial.NeedLure, 1, false)]
    [InlineData(Tutorial.Hotspots, 5, false)]
    [InlineData(Tutorial.Tournaments, 1, false)]
    [InlineData(Tutorial.Tournaments, 9, true)]
    public void A_tutorial_waits_for_its_moment(Tutorial tutorial, int level, bool mayStart)
    {
        KnowAllBut(tutorial, level);
        Assert.Equal(mayStart, Help.CanStartTutorial(tutorial));
    }

    [Fact]
    public void Who_has_chosen_a_lure_of_their_own_is_left_alone()
    {
        save.PreferencesData.LastSelectedLure = "lure_pinwheel";
        Help.Step(TutorialStep.LoadoutDisplayed);
        Help.Step(TutorialStep.RodsDisplayed);
        Assert.Null(Help.ActiveTutorial);
        Assert.True(Help.HasSeenTutorial(Tutorial.ShortRod));
    }

    [Theory]
    [InlineData(TutorialStep.RodsDisplayed, Tutorial.ExplainRods, 3)]
    [InlineData(TutorialStep.LinesDisplayed, Tutorial.ShopLine, 1)]
    [InlineData(TutorialStep.FundsDisplayed, Tutorial.ExplainFunds, 1)]
    [InlineData(TutorialStep.ReeledIn, Tutorial.ReeledIn, 1)]
    [InlineData(TutorialStep.TournamentListDisplayed, Tutorial.TournamentList, 1)]
    public void A_step_is_explained_once(TutorialStep step, Tutorial tutorial, int lines)
    {
        Help.Step(step);
        for (var i = 0; i < lines; i++)
            Play("wait .6", "press Next");
        Assert.True(Help.HasSeenTutorial(tutorial));
        Help.Step(step);
        Assert.Null(Help.ActiveTutorial);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_takes_no_for_an_answer_and_the_box_for_good(bool ticksBox)
    {
        KnowAllBut(Tutorial.RescueBuyLure, 9);
        Help.Step(TutorialStep.ShopDisplayed);
        Play("wait .6", "press Next", "wait .6", "expect \"Try a new lure!\"");
        if (ticksBox)
            Play("press \"show this again\"");
        Play("press Later", "wait .6");
        Help.Step(TutorialStep.ShopDisplayed);
        Assert.Null(Help.ActiveTutorial);

        save.Prestor.SetLevel(12);
        Help.Step(TutorialStep.ShopDisplayed);
        Assert.Equal(!ticksBox, Help.IsActiveTutorial(Name.RescueBuyLure));
    }

    [Theory]
    [InlineData("button stays away")]
    [InlineData("destroyed")]
    [InlineData("save replaced")]
    public void An_overlay_that_is_cut_short_gives_the_game_back(string how)
    {
        var (threshold, ended) = (PointerRouter.DragThreshold, 0);
        NotificationCenter.DefaultCenter.AddObserver(_ => ended++, TutorialManager.TutorialEndedNotification);
        Help.Step(TutorialStep.LuresDisplayed);
        Help.Step(TutorialStep.LoadoutDisplayed);
        World.Step(2);
        Assert.True(Help.IsActiveTutorial(Name.ShopLures));

        if (how == "destroyed")
            Help.ActiveTutorial!.Destroy();
        else if (how == "save replaced")
            Help.ResignCurrentGame();
        Play("wait 6");

        Assert.Empty(Scenes.FindAll<TutorialOverlay>());
        Assert.Equal((threshold, 1, false), (PointerRouter.DragThreshold, ended, Help.HasSeenTutorial(Tutorial.ShopLures)));
    }

    [Fact]
    public void A_line_that_is_missing_ends_its_sequence()
    {
        TutorialScript.Instance = new("{}");
        Help.Step(TutorialStep.RodsDisplayed);
        Assert.Null(Help.ActiveTutorial);
        Assert.True(Help.HasSeenTutorial(Tutorial.ExplainRods));
    }
}
