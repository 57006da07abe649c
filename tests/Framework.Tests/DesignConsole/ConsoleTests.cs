/*
 * Drives the design console, its value editor, the frame rate display and a dialog the way a user
 * would. Tests open a screen on a scene object, then set or press form rows by their captions, or
 * press buttons found in the scene. World.Step advances the engine so that input and page changes
 * take effect. Input, preferences, scenes and the log threshold are static state shared through
 * the engine.
 */
using System.ComponentModel.DataAnnotations;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik.Tests;

public class ConsoleTests : CleanTest
{
    /// <summary>
    /// Gives the editor its different cases: limited numbers, a read-only field, a nested object,
    /// an array, a list and a dictionary without a setter.
    /// </summary>
    sealed class Boat
    {
        [Range(0, 1)]
        public float Load = 0;

        [Range(1, 10)]
        public int Oars = 2;
        public readonly string Hull = "oak";
        public Anchor Anchor = new();
        public int[] Depths = [3];
        public List<string>? Crew = ["Ann", "Bo"];
        public Dictionary<string, int> Bait { get; } = [];
    }

    sealed class Anchor
    {
        public float Weight { get; init; }
    }

    static DesignConsoleDisplayer Open(DesignConsoleScreen screen) =>
        DesignConsoleDisplayer.ShowDesignConsole(Scenes.Persistent.Add(new SceneObject("Console")), screen);

    /// <summary>
    /// A click is a press and a release, each seen in its own step; Shift is fed again for both.
    /// </summary>
    static void ShiftClick()
    {
        foreach (var held in (bool[])[true, false])
        {
            Keys.Feed([Key.Shift]);
            Pointer.Feed(default, held);
            World.Step();
        }
    }

    /// <summary>
    /// The stored number says which build enabled the console. The two cases differ just in that
    /// number, and neither may change the preference.
    /// </summary>
    [Theory]
    [InlineData(2262, true)]
    [InlineData(2261, false)]
    public void Only_the_build_that_enabled_it_restores_it(int build, bool opens)
    {
        NativeBridge.Instance = new FakeDevice();
        Preferences.SetInt("DesignConsole", build);
        DesignConsoleToggler.Initialize();
        ShiftClick();
        Assert.Equal((opens, build), (DesignConsoleToggler.DesignConsoleDisplaying, Preferences.GetInt("DesignConsole")));
    }

    [Fact]
    public void A_page_that_throws_shows_it_and_logs_once_and_can_be_left()
    {
        // Keeps the exception provoked here out of the printed log.
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        var failures = 0;
        // A named function lets the same handler be removed again; World.Failed is static and
        // would otherwise keep it after the test.
        void Count(Exception e, string where) => failures++;
        World.Failed += Count;
        var console = Open(new("First", static (form, _) => form.Text("Fine")));
        console.PushScreen(new("Broken", static (_, _) => throw new InvalidOperationException("No <b>boat")));
        World.Step(5);
        World.Failed -= Count;
        // The page throws when it is built, yet the failure is counted once and its message
        // becomes the single row, angle brackets included.
        Assert.Equal((1, "No <b>boat"), (failures, console.Form.Rows.Single().ToString()));
        Scenes.FindAll<Button>().Single(static button => button.Label == "Back").Pressed();
        World.Step();
        Assert.Equal("Fine", console.Form.Rows.Single().Text);
    }

    [Fact]
    public void The_value_editor_writes_in_place_and_hands_lists_back_when_their_page_is_left()
    {
        var boat = new Boat();
        var console = Open(ValueEditor.DesignConsoleObjectEditorScreen("Boat", boat));
        var form = console.Form;
        // True means that the row took the text, not that the value was stored as typed: 2 is
        // outside Load's range and leaves 0, and 4.9 is cut to 4. Weight can be written although
        // it is init-only, while the readonly Hull refuses.
        Assert.True(form.Set("Load", "2") && form.Set("Oars", "4.9") && form.Set("Anchor.Weight", "-7") && !form.Set("Hull", "pine"));
        Assert.Equal((0, 4, -7), (boat.Load, boat.Oars, boat.Anchor.Weight));

        // An array cannot grow, so adding an item has to put a new array into the field, and this
        // shows before the page is left.
        Assert.True(form.Press("Depths (array of 1 items)") && form.Press("Add Item") && form.Set("[1]", "8"));
        Assert.Equal([3, 8], boat.Depths);
        console.PopScreen();
        Assert.True(form.Press("Bait") && form.Set("New Key", "worm") && form.Press("Add Item") && form.Set("worm", "5"));
        Assert.Equal(5, boat.Bait["worm"]);
        console.PopScreen();

        // The second press fails although "Bo" has moved up to [0], so one press cannot be
        // repeated by accident.
        Assert.True(form.Press("Crew") && form.Set("Enable Item Deletion", "on") && form.Press("Delete [0]") && !form.Press("Delete [0]"));
        Assert.True(form.Press("Delete list"));
        // Deleting the list takes effect when its page is left; until then the boat still holds
        // it.
        Assert.Equal(("Boat->Crew", "Bo"), (console.CurrentScreen.WindowTitle, boat.Crew!.Single()));
        console.PopScreen();
        Assert.Null(boat.Crew);
    }

    [Fact]
    public void The_frame_rate_settles_within_a_few_seconds()
    {
        FrameRateDisplayer.Show(true);
        // Sixty steps of a thirtieth of a second make two seconds.
        for (var i = 0; i < 60; i++)
            World.Step(1 / 30f);
        Assert.NotNull(ScreenFinder.Find("30 fps"));
    }

    [Fact]
    public void A_plain_dialog_goes_away_even_when_its_callback_throws()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        var answers = new List<GUIDialog.Result>();
        GUIDialog.ShowDialog(
            Scenes.Persistent.Add(new SceneObject("Owner")),
            "Sure?",
            "Plain",
            "Yes",
            "No",
            answer =>
            {
                answers.Add(answer);
                // The callback records its answer before throwing, so the list shows that it ran
                // exactly once.
                throw new InvalidOperationException();
            }
        );
        Scenes.FindAll<Button>().Single(static button => button.Label == "No").Pressed();
        World.Step(2);
        Assert.Equal([GUIDialog.Result.No], answers);
        Assert.False(DeveloperWindow.IsOpen);
    }
}
