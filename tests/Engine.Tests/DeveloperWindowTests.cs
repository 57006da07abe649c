/*
 * Opens developer windows from a delegate that describes a form, plays scripted input on them and
 * checks what reaches the form and what reaches the game behind it. Open puts the window up and
 * lets frames pass, Play runs hand steps, and the asserts then read locals that the form's
 * callbacks have written. The last test does without a window and sets the controls of a Form
 * directly by label.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public class DeveloperWindowTests : CleanTest
{
    enum Skin
    {
        Undefined = -1,
        White,
        Purple,
    }

    /// <summary>Polls the devices as game code does.</summary>
    sealed class Eavesdropper : Component, ITakesEscape
    {
        public bool Heard;

        /// <summary>
        /// Input that lasts a single frame would be gone by the time of the assert, so the result
        /// is accumulated and stays true once anything was heard.
        /// </summary>
        protected override void OnUpdate() =>
            Heard |=
                Pointer.WentDown
                || Pointer.IsHeld
                || Pointer.WentUp
                || Pointer.Wheel != 0
                || Keys.IsHeld(Key.Escape)
                || Keys.WentUp(Key.Escape)
                || Keys.Typed != "";

        /// <summary>
        /// The assignment is also the return value: being asked counts as hearing, and the key is
        /// taken.
        /// </summary>
        public bool TakeEscape() => Heard = true;
    }

    /// <summary>
    /// Runs 60 frames before returning, so that the window is laid out and has been up for a while
    /// before a test presses anything on it.
    /// </summary>
    static DeveloperWindow Open(Action<Form> describe)
    {
        var window = DeveloperWindow.Open(new Form(describe));
        World.Step(60);
        return window;
    }

    /// <summary>
    /// The short wait lets the effect of the last step arrive before the caller asserts.
    /// </summary>
    static void Play(params string[] steps) => Hand.Play([.. steps, "wait 0.05"]);

    /// <summary>
    /// Single throws unless exactly one text field exists, so this suits forms with one field that
    /// is already on the screen.
    /// </summary>
    static TextField Field => Scenes.FindAll<TextField>().Single();

    [Fact]
    public void The_game_gets_no_input_while_one_is_open()
    {
        var game = new Eavesdropper();
        Scenes.Persistent.Add(
            new Canvas
            {
                Components = { game },
                Children = { new Button("Behind", pressed: () => game.Heard = true) { At = Place.Fill() } },
            }
        );
        var window = Open(static form => form.Text("Hello"));
        window.AddButton("Dismiss", window.Close);
        Pointer.Feed(new(.5f), false, wheel: 1);
        World.Step();
        // The presses go to a corner and to the middle, both over the button that fills the screen
        // behind. The last one closes the window, and even that press must not reach the game.
        Play("down 0.02 0.02", "up", "down 0.5 0.5", "up", "key Escape", "type a", "press Dismiss");
        Assert.False(game.Heard || DeveloperWindow.IsOpen);
        // The same typing is heard once the window is closed, which proves that the silence before
        // was not a deaf listener.
        Play("type a");
        Assert.True(game.Heard);
    }

    [Theory]
    [InlineData(30, 1)]
    [InlineData(40, 0)]
    public void A_drag_of_more_than_a_32nd_of_the_height_presses_nothing(float pixels, int expected)
    {
        var presses = 0;
        Open(form => presses += form.Button("Count") ? 1 : 0);
        var at = Script.Find("Count")!.Value;
        // The move is given in shares of the window, hence the division by its width. With a
        // height of 1080 the limit is 33.75 pixels, so 30 still presses and 40 does not.
        Play($"down {at.X} {at.Y}", $"move {at.X + pixels / Window.Width} {at.Y} 0.1", "up");
        Assert.Equal(expected, presses);
    }

    [Fact]
    public void A_long_form_scrolls_and_its_window_stays_on_the_screen()
    {
        var pressed = -1;
        var window = Open(form =>
        {
            // A button returns true in the run in which it was pressed, so the other rows and
            // later runs have to keep the earlier number.
            for (var i = 0; i < 5000; i++)
                pressed = form.Button($"Row {i}.") ? i : pressed;
        });
        window.Title = "Rows";
        Pointer.Feed(new(.5f), false, wheel: -3);
        World.Step();
        Assert.Null(ScreenFinder.Find("Row 0."));
        Play("press \"Row 4321.\"", "down 0.5 0.84", "move 1 1 0.1", "up");
        Assert.Equal(4321, pressed);
        // The title was dragged towards the corner. A middle at 1 - 0.375 = 0.625 belongs to a
        // window three quarters of the screen wide that stops at the right edge.
        Assert.Equal(1 - .75f / 2, ScreenFinder.Find("Rows")!.Value.X, .01f);
        // Of 5000 rows no more than 150 buttons may exist, inactive ones included, so rows out of
        // sight must not have buttons of their own.
        Assert.InRange(Scenes.FindAll<Button>(includeInactive: true).Count(), 1, 150);
    }

    [Fact]
    public void A_number_field_keeps_what_is_typed_until_it_is_left()
    {
        var value = .5f;
        Open(form => form.NumberField("Share", value, 0, 1, typed => value = typed));
        // The field shows 0.5, three characters, so three backspaces from the end empty it.
        Play("press Share", "key End", "key Backspace", "key Backspace", "key Backspace");
        Assert.Equal("", Field.Value);
        Play("type 1.");
        Assert.Equal(("1.", 1f), (Field.Value, value));
        // This makes 1.5, above the maximum of 1: the value stays 1, and Enter puts the text back
        // in line with it.
        Play("type 5", "key Enter");
        Assert.Equal(("1", 1f), (Field.Value, value));
    }

    [Theory]
    [InlineData("Whole", "10", "10")]
    [InlineData("Whole", "11", null)]
    [InlineData("Whole", "ten", null)]
    [InlineData("Share", "NaN", null)]
    [InlineData("Date", "2/30/2027", null)]
    [InlineData("Date", "2/3/2027 4:00 PM", "2027-02-03 16:00:00Z")]
    [InlineData("Vector", " 1 , 2,3", "<1, 2, 3, 0>")]
    [InlineData("Vector", "1, 2", null)]
    [InlineData("Vector", "1, x, 3", null)]
    [InlineData("Steps", "2.7", "2")]
    [InlineData("Steps", "9", "5")]
    [InlineData("Skin", "Undefined", "-1")]
    [InlineData("Skin", "Purple", "1")]
    [InlineData("Optional", "[Unset]", null)]
    [InlineData("Optional", "White", "White")]
    public void Controls_report_only_what_counts(string label, string input, string? expected)
    {
        // Stays null unless a callback runs. A callback given an empty option would leave "" here,
        // so null for [Unset] means that choosing what was already chosen reports nothing.
        string? reported = null;
        var controls = new Form(form =>
        {
            form.NumberField("Whole", 1, 1, 10, value => reported = $"{value}");
            form.NumberField("Share", 0f, 0, 1, value => reported = $"{value}");
            form.DateField("Date", DateTime.UnixEpoch, value => reported = $"{value:u}");
            form.VectorField("Vector", Vector4.One, 3, value => reported = $"{value}");
            form.IntSlider("Steps", 0, 0, 5, value => reported = $"{value}");
            form.Choice("Skin", Skin.White, value => reported = $"{(int)value}");
            form.OptionalChoice<Skin>("Optional", null, value => reported = $"{value}");
        });
        // Set returns true for refused input as well, so it tells that the label was found and not
        // that the value counted. The number field refuses 11, while the slider brings 9 down to 5
        // and 2.7 to 2.
        Assert.True(controls.Set(label, input));
        Assert.Equal(expected, reported);
    }
}
