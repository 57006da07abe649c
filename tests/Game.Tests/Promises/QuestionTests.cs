/*
 * Plays the player up to a question, gives an answer, and checks what follows and whether the
 * question returns on a second visit. Visit starts the game on a named screen and plays the steps
 * there, and Do turns the steps into input for the hand. An angler is made only when the loaded
 * game has not finished the lake tutorial, so a second visit goes on with what the first one
 * saved. Further tests cover leaving the game from the menu and going back to old games. Many
 * checks are steps themselves, since an expect or wait-for that fails ends the test.
 */
using Halvik.Desktop;
using Halvik.Tests.Fishing;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Promises;

/// <summary>What follows when the player has answered a question, and whether it comes again.</summary>
public sealed class QuestionTests : LakeTest
{
    /// <summary>
    /// The screen | what leads to the question | the question | the answer and what follows | whether it comes again at the next visit, for
    /// those that come by themselves.
    /// </summary>
    const string Questions = """
        GlobeMap | wait 1 | Regular readers get | press Yes · wait-for 'Pro Tip:' 3 | once
        GlobeMap | wait 1 | Regular readers get | press No · wait 1 · expect-not 'Know where they bite' | once
        FishingUI | press 'Go fishing' · wait .5 · hotspot 2 · unseen RescueHotspot · press Gear | small fry live | press Next · wait .5 · press Yes · wait .5 · press 'Go fishing' · wait-for 'find you bigger fish' 2 | once
        FishingUI | press 'Go fishing' · wait .5 · hotspot 2 · unseen RescueHotspot · press Gear | small fry live | press Next · wait .5 · press No · wait .5 · press 'Go fishing' · wait 2 · expect-not 'find you bigger fish' | once
        FishingUI | unseen RescueJigPattern · press 'Go fishing' | Need help with fish attraction strategies? | press Yes · wait-for Next 2 | once
        FishingUI | unseen RescueUpgradeRodReel · press Line | outgrown that gear | press Next · wait .5 · press Next · wait .5 · press OK · wait-for 'Reedmaster - II' 2 | once
        FishingUI | unseen RescueBuyLure · press Line | know that lure by name | press Next · wait .5 · press OK · wait-for Filter 2 | once
        FishingUI | press Lure | Box for Beginners | press 'Not now' · wait 1 · expect-not 'Box for Beginners' | once
        FishingUI | press Lure | Box for Beginners | press 'Free, once a day' · wait 1 · press 'Not now' · wait 1 · expect-not 'Box for Beginners' | again
        FishingUI | press Leave | Return to the Map? | press No · wait 1 · expect 'Go fishing' |
        FishingUI | press 'Go fishing' · wait .5 · app-action ViewLake:lakeMinnetonka | Do you want to end this outing? | press Yes · wait-for GlobeMapSceneLoaded 5 |
        FishingUI | press 'Go fishing' · wait .5 · app-action ViewLake:lakeMinnetonka | Do you want to end this outing? | press No · wait 2 · expect Gear |
        FishingUI | press 'Go fishing' · catch largemouthbass monster · wait-for Release 20 · wait 1 · press Release | Are you sure you want to release | press No · wait 3 · expect Release |
        MapLake_Minnetonka | wait 1 · left-catch · press 'Go Fish' | still waits for a place | press Release · wait-for 'Go fishing' 10 |
        MapLake_Minnetonka | wait 1 · left-catch · press 'Go Fish' | still waits for a place | press 'Make room' · wait-for Tidehaul 5 |
        MainMenu | wait 1 · press LevelRing · wait 1 · press Edit · wait 1 · press Rename | Do you want to change your name | press No · wait .5 · type Runa · press That · wait 1 · expect-not Runa |
        MainMenu | wait 1 · press Settings · wait .5 · press 'Replay tutorial' | Do you want to replay the tutorial? | press Yes · wait-for 'this is my pond' 10 |
        MainMenu | wait 1 · press Settings · wait .5 · press 'Replay tutorial' | Do you want to replay the tutorial? | press No · wait 1 · expect 'Replay tutorial' |
        MainMenu | wait 1 · press Settings · wait .5 · press 'Practice casting' | Do you want to practice casting? | press Yes · wait-for 'Big fish gather at hotspots' 10 |
        MainMenu | wait 1 · press Settings · wait .5 · press 'Replay tutorial' · wait .5 · press Yes · wait-for 'this is my pond' 10 · wait 1 · press Skip | Skip the tutorial? | press Yes · wait-for 'You can re-play' 10 |
        MainMenu | wait 1 · press Settings · wait .5 · press 'Replay tutorial' · wait .5 · press Yes · wait-for 'this is my pond' 10 · wait 1 · press Skip | Skip the tutorial? | press No · wait 1 · expect Skip |
        """;

    /// <summary>
    /// Each row must give five cells for the five parameters of the theory. A row whose last bar
    /// has nothing behind it gives an empty fifth cell, which stands for a question that is not
    /// checked for coming again.
    /// </summary>
    public static IEnumerable<object[]> Rows => Table.Read(Questions);

    /// <summary>
    /// Starts the game and brings it to the given screen. It is called twice in one test, so it
    /// must not undo what an earlier answer has changed.
    /// </summary>
    void Visit(string screen, string steps)
    {
        StartGame(seed: 1);
        LessonRooms.Register();
        DeviceSteps.Register();
        // Only makes the step known; the catch is left when a row calls it, after the angler and
        // the screen are ready.
        Script.AddInstantStep("left-catch", (_, _) => LeaveCatch());
        // Skipped when the loaded game is past the lake tutorial. Running it again would set the
        // counters and flags back and bring the question up once more.
        if (!Game.Tutorials.TutorialLakeFinished())
            BecomeAngler();
        Scenes.Load(screen);
        // The lake needs time until its first button is there, and the rows for it begin to press
        // at once. Rows for other screens bring their own wait.
        if (screen == LakeController.SceneName)
            Do("wait-for 'Go fishing' 5 · wait .5");
        Do(steps);
    }

    /// <summary>Makes an angler who reads the report, was never in the shop, and has missed hotspots and patterns for long.</summary>
    void BecomeAngler()
    {
        // The old games list later shows this level, which is why those tests press 'Level 5'.
        Game.Tutorials.SkipToLevel(5);
        Game.GameData.Player.PlayerName = "Ann";
        // The shop offer comes only to those who have not seen it, so this flag must be off for
        // the 'Box for Beginners' rows.
        Game.Tutorials.SetHasSeenTutorial(Tutorial.NewUserBundle, false);
        var schedule = Game.GameData.Schedule;
        // Both counters get 9, so the help for missed hotspots and for missed jig patterns can
        // come without playing many games first.
        schedule.GamesWithoutHotspot = schedule.CastsWithoutCompletingJigPattern = 9;
        schedule.TipSheetDiscountAvailable = schedule.FreeTipSheetEarned = true;
        // Stored at once, so the next start finds an angler past the tutorial and does not make a
        // new one.
        Game.SaveNow();
    }

    /// <summary>Leaves a catch in hand, with fish in all slots that have just been caught.</summary>
    void LeaveCatch()
    {
        var fish = new FishEntry(VeveduZoz.Instance.Fish.First(), new(FishSize.Level.Monster, .5f));
        // The call does the work and the body stays empty: each round fills one more slot, and the
        // first refusal means that no slot is free.
        while (Game.Tidehaul.SaveFishForLaterRedemptionInAnySlot(fish, null)) { }
        // With the slots full, this fish has nowhere to go, which leads to the question about a
        // catch that still waits for a place.
        Game.GameData.Fish.InHand = new(fish, null, GameTime.Now);
    }

    /// <summary>
    /// Each apostrophe becomes a double quote, so neither steps nor questions in the table may hold
    /// one as a letter.
    /// </summary>
    static void Do(string steps) => Hand.Play(steps.Replace('\'', '"').Split(" · "));

    [Theory]
    [MemberData(nameof(Rows))]
    public void An_answer_is_followed_and_remembered(string screen, string steps, string question, string answer, string next)
    {
        Visit(screen, steps);
        // Gives the question up to 5 to appear, then 2 more before the answer is pressed.
        Do($"wait-for '{question}' 5 · wait 2 · {answer}");
        if (next == "")
            return;
        // Ends the first run before the second start, so the second visit depends on what was kept
        // and not on what was in memory.
        App.RaiseQuitting();
        Visit(screen, steps);
        // The same steps are played again. Only "again" expects the question; the wait before
        // gives a late one time to show, so that its absence means something.
        Do($"wait 2 · {(next == "again" ? "expect" : "expect-not")} '{question}'");
    }

    [Theory]
    [InlineData("Yes", true)]
    [InlineData("No", false)]
    public void The_menu_ends_the_game_only_after_a_yes(string answer, bool ends)
    {
        Visit("MainMenu", $"wait 1 · key Escape · wait-for 'Do you really want to leave?' 2 · wait .5 · press {answer}");
        // One more step after the press, before the request to quit is read.
        World.Step();
        Assert.Equal(ends, App.QuitRequested);
    }

    [Theory]
    [InlineData("Yes", "Ann")]
    [InlineData("No", "Runa")]
    public void An_old_game_comes_back_only_after_a_yes(string answer, string player)
    {
        Visit("MainMenu", "wait 1");
        // Registers the scene with an empty builder, so loading it puts nothing in the way of the
        // test.
        Scenes.Register("GameSplashScene", static _ => { });
        // The copy is written while the player is still called Ann, and the rename comes after.
        // The name at the end therefore tells which game is running: Ann after Yes, Runa after No.
        SaveCopies.Keep(SaveRecords.Write(Game), "test");
        Game.GameData.Player.PlayerName = "Runa";
        Do("press Settings · wait .5 · press 'Old games' · wait .5 · press 'Level 5'");
        Do($"wait-for 'Go back to the game of' 2 · wait .5 · press {answer} · wait 1");
        Assert.Equal(player, Game.GameData.Player.PlayerName);
    }

    [Fact]
    public void A_guest_hears_that_an_accounts_old_game_is_not_in_the_cloud_until_they_sign_in()
    {
        Visit("MainMenu", "wait 1");
        // The name is set only while the copy is written, so the copy belongs to Ann's account.
        // Emptying it afterwards makes the player a guest, and the message must name the account
        // to sign in to.
        Game.Identity.IdentityName = "Ann";
        SaveCopies.Keep(SaveRecords.Write(Game), "test");
        Game.Identity.IdentityName = "";
        Do("press Settings · wait .5 · press 'Old games' · wait .5 · press 'Level 5' · wait-for 'until you sign in as Ann' 2");
    }
}
