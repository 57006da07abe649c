/*
 * Builds widgets on canvases, runs frames and checks layout, text, pointer, keyboard and lists as
 * a user would meet them. Show puts a widget up and waits until it may be pressed. Click, Drag and
 * Wait then feed the pointer and step the world once for each feed, and Middle tells where a
 * widget ended up. The tests count in units from the middle of a screen of 1920 by 1080 with y
 * upwards, while the pointer wants shares of the window. Much of the timing matters because a
 * thing that has just come up refuses presses for a while, so waits and their lengths belong to
 * what is tested.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik.Tests;

public class InterfaceTests : CleanTest
{
    /// <summary>For how many frames a thing is on the screen until any press on it counts.</summary>
    const int Seen = 130;

    /// <summary>
    /// Each call makes a canvas of its own, so widgets from two calls lie over each other in the
    /// middle unless they are placed elsewhere or hidden.
    /// </summary>
    static T Show<T>(T widget)
        where T : Widget
    {
        Scenes.Persistent.Add(new Canvas { Children = { widget } });
        World.Step(Seen);
        return widget;
    }

    /// <summary>Presses and lets go like a hand, at a place in units from the middle of the screen.</summary>
    static void Click(Vector2 at)
    {
        // Turns units into shares of the window: (480, 270) becomes (.75, .75).
        var place = at / new Vector2(1920, 1080) + new Vector2(.5f);
        // The first frame only brings the hand there, so the press begins on a thing already under
        // the pointer. Two frames of holding and one of letting go follow.
        foreach (var held in (bool[])[false, true, true, false])
        {
            Pointer.Feed(place, held);
            World.Step();
        }
    }

    /// <summary>
    /// Feeds the pointer where it is with the button up, 60 frames to the second, so .5 gives 30
    /// frames.
    /// </summary>
    static void Wait(float seconds)
    {
        for (var i = 0; i < seconds * 60; i++)
        {
            Pointer.Feed(Pointer.Position, false);
            World.Step();
        }
    }

    /// <summary>
    /// Fewer frames make a faster hand: 200 units in the usual 10 frames are 20 a frame, 290 in 3
    /// are about 97. The button is held from the first frame to the last and let go without a
    /// further move.
    /// </summary>
    static void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        for (var i = 0; i <= frames; i++)
        {
            Pointer.Feed(Vector2.Lerp(from, to, i / (float)frames) / new Vector2(1920, 1080) + new Vector2(.5f), true);
            World.Step();
        }
        Pointer.Feed(Pointer.Position, false);
        World.Step();
    }

    static Vector2 Middle(Widget widget)
    {
        // Undoes the conversion in Click, so the result can be handed straight to it. Rounding to
        // hundredths lets the tests compare places exactly.
        var middle = (widget.Box.CenterInWindow - new Vector2(.5f)) * new Vector2(1920, 1080);
        return new Vector2(MathF.Round(middle.X, 2), MathF.Round(middle.Y, 2));
    }

    [Fact]
    public void Rows_and_columns_place_their_children_and_take_their_size()
    {
        var a = new Spacer(100, 40);
        var b = new Spacer(60, 80);
        var c = new Spacer(0, 50) { Grow = 1 };
        var corner = new Spacer(20, 20) { At = Place.TopRight(5, 5) };
        var column = Show(
            new Column(10)
            {
                Padding = 20,
                Children =
                {
                    a,
                    new Row(10) { Width = 300, Children = { b, c } },
                    corner,
                },
            }
        );
        // The height is 20 + 40 + 10 + 80 + 20 = 170 and the width 20 + 300 + 20 = 340. The spacer
        // in the corner is anchored and takes no room.
        Assert.Equal(new Vector2(340, 170), column.Size);
        // What the row has left goes to the one that grows: 300 - 60 - 10 = 230.
        Assert.Equal(new Vector2(230, 50), c.Size);
        Assert.Equal(new Vector2(0, 45), Middle(a));
        Assert.Equal(new Vector2(-120, -25), Middle(b));
        Assert.Equal(new Vector2(155, 70), Middle(corner));

        // A hidden child gives up its gap as well as its height: 170 - 40 - 10 = 120.
        a.Shown = false;
        World.Step();
        Assert.Equal(new Vector2(340, 120), column.Size);
        // The position is an offset from the place the row gave, -120 + 7 = -113, and it can be
        // read back without another frame.
        b.Box.Position = new Vector2(7, 0);
        Assert.Equal(new Vector2(-113, 0), Middle(b));
    }

    [Fact]
    public void The_world_is_spared_what_an_opaque_card_hides_and_nothing_else()
    {
        var (layer, group) = (new InterfaceLayer(), new Group());
        var card = Show(new Card { Width = 960, Height = 540 });
        card.Object.Add(group);

        var covered = FindCovered()!.Value;
        // The card spans .25 to .75 of the screen. The covered part may be slightly smaller but
        // never larger, or the world would be missing along the edge.
        Assert.InRange(covered.X, .25f, .27f);
        Assert.InRange(covered.W, .73f, .75f);
        // 192 units are a tenth of the width, hence the .1 below.
        card.Box.Position = new Vector2(192, 0);
        Assert.Equal(covered.X + .1f, FindCovered()!.Value.X, 3);
        // Even a slightly transparent card lets the world show through, so nothing may be spared.
        group.Opacity = .98f;
        Assert.Null(FindCovered());
        group.Opacity = 1;
        // Turned by two degrees, the card no longer fills an upright rectangle.
        card.Object.Transform.LocalRotation = Maths.Euler(0, 0, 2);
        Assert.Null(FindCovered());
        card.Object.Transform.LocalRotation = Quaternion.Identity;
        Assert.NotNull(FindCovered());
        // A blur spreads what lies behind the card beyond its edges.
        Scenes.Persistent.Add(new Canvas("Behind", order: -1) { Children = { new Dimmer() } });
        Assert.Null(FindCovered());

        Vector4? FindCovered()
        {
            // The covered area is static and is worked out by Prepare, so it has to run again
            // after each change.
            layer.Prepare();
            return Vantor.Engine.Graphics.WorldLayer.Covered;
        }
    }

    [Fact]
    public void Anchors_hold_in_a_window_of_any_shape()
    {
        var corner = new Spacer(100, 100) { At = Place.BottomRight(10, 20) };
        var strip = Show(new Spacer(0, 50) { At = Place.FillTop((30, 0)), Children = { corner } });
        // The 30 counts on both sides: 1920 - 60 = 1860.
        Assert.Equal(new Vector2(1860, 50), strip.Size);
        // The corner is measured from the strip's lower right: 10 of margin and half its size put
        // it 60 inside the right edge and 70 above the strip's bottom, so it rises past the top of
        // the screen.
        Assert.Equal(new Vector2(1860 / 2f - 60, 540 - 50 + 70), Middle(corner));
        // Moving the transform shows in the box's position, which is relative to the anchor: the
        // margin of 10 from the right reads as -10 and becomes -5.
        corner.Transform.LocalPosition += new Vector3(5, 0, 0);
        Assert.Equal(new Vector2(-5, 20), corner.Box.Position);
    }

    [Fact]
    public void Texts_wrap_measure_and_read_their_tags()
    {
        var text = Show(new Text("One two <color=red>three</color> four", 40) { At = Place.Center() });
        var line = text.Size;
        Assert.Equal("One two three four", text.Plain);
        Assert.Equal(text.PreferredWidth, line.X);
        text.Width = line.X * .6f;
        Assert.Equal(line.Y * 2, text.Height, .01f);
        // Known tags work in capitals too and vanish from the plain text, a break becomes a new
        // line, and a lone bracket or an unknown tag stays as it is.
        text.Value = "<SIZE=80>A</SIZE> < b <unknown> <br>";
        Assert.Equal("A < b <unknown> \n", text.Plain);
        // The A at size 80 makes its line twice as high, and the line after the break adds
        // another, so the text is about three lines high or more.
        Assert.True(text.Height > line.Y * 2.9f);
        // NaN takes back the width set above, so the text measures itself again. Empty, it has no
        // width but keeps the height of a line.
        text.Size = new(float.NaN);
        text.Value = "";
        Assert.Equal(0, text.Size.X);
        Assert.Equal(line.Y, text.Size.Y);
    }

    [Fact]
    public void Centered_lines_are_equally_wide_but_no_word_is_broken_for_it()
    {
        float Width(string words) => new Text(words, 40).PreferredWidth;
        var (even, wide) = (new Text("The pike are back again", 40), new Text("Tournament or", 40));
        // Filling the first line would leave "again" alone in the second. Breaking before "back"
        // makes the lines more even, so the widest must not exceed "The pike are".
        Show(new Column { Width = Width("The pike are back") + 5, Children = { even } });
        // Equal lines would need a width shorter than "Tournament", so here the longest word sets
        // the limit.
        Show(new Column { Width = Width("Tournament") + 5, Children = { wide } });
        Assert.InRange(even.Size.X, Width("back again"), Width("The pike are"));
        Assert.Equal(Width("Tournament"), wide.Size.X, .1f);
    }

    [Fact]
    public void A_text_that_shrinks_keeps_its_words_whole_as_long_as_they_can_be_read()
    {
        // The word is a quarter too wide for this at size 40, so the letters must shrink until it
        // just fills the width.
        var width = new Text("Reedmaster", 40).PreferredWidth * .8f;
        Area Lines(string words) => new Text(words, 40) { ShrinkToFit = true }.Covered(new(0, 0, width, 200));
        Assert.Equal(width, Lines("The Reedmaster").Width, .1f);
        // Sixty letters in one word would have to become tiny to fit in a line, so here the word
        // is broken and takes up most of the height of 200 instead.
        Assert.InRange(Lines(new string('W', 60)).Height, 150, 200);
    }

    [Fact]
    public void Only_the_frontmost_thing_gets_a_press_and_only_if_it_is_let_go_there()
    {
        var presses = new List<string>();
        Scenes.Persistent.Add(
            new Canvas("Back") { Children = { new Button("Below", pressed: () => presses.Add("below")) { Size = new(400, 200) } } }
        );
        var front = new Card
        {
            Size = new(300, 150),
            Children = { new Button("Front", pressed: () => presses.Add("front")) { Size = new(100, 80) } },
        };
        var canvas = new Canvas("Front", 1) { Children = { front } };
        Scenes.Persistent.Add(canvas);
        World.Step(Seen);
        Click(default);
        // This is on the card, which reaches to 150, but beside its button, which ends at 50. The
        // card keeps the press, so neither button gets it. At 180 the hand is past the card and on
        // the button below.
        Click(new(140, 0));
        Click(new(180, 0));
        Assert.Equal(["front", "below"], presses);

        // A group that is not interactable still blocks: the click reaches neither its own button
        // nor the one behind.
        var group = new Group { Interactable = false };
        front.Object.Add(group);
        Click(default);
        (group.Interactable, group.TakesPointer) = (true, false);
        // The button below has now been uncovered for the pointer, and without the wait it could
        // refuse the click.
        Wait(.5f);
        Click(default);
        PointerRouter.IsEnabled = false;
        Click(default);
        PointerRouter.IsEnabled = true;
        Assert.Equal(["front", "below", "below"], presses);

        // The button is let go elsewhere.
        Drag(new(180, 0), new(600, 0));
        Assert.Equal(3, presses.Count);
        Assert.False(PointerRouter.HasPointer);
    }

    /// <summary>Something comes up, or is uncovered. The finger goes down at these times, in seconds from then.</summary>
    [Theory]
    // On the way somewhere one button follows the other under the hand.
    [InlineData(false, true, 1, -.15f, .35f)]
    [InlineData(false, true, 1, -3f, .35f)]
    // A double click, and a hand that clicks on.
    [InlineData(false, true, 0, -.15f, .25f)]
    [InlineData(false, true, 0, -.15f, .3f, .75f, 1.2f, 1.65f)]
    // Where a press cannot be taken back the hand must stop first.
    [InlineData(true, true, 0, -.15f, .5f, 1.1f)]
    [InlineData(true, true, 0, -1.6f, -.6f, .4f, 1.4f)]
    [InlineData(true, true, 1, -.15f, .3f, 1.4f)]
    // Whoever goes on and on means it in the end.
    [InlineData(true, true, 1, -.4f, .1f, .6f, 1.1f, 1.6f, 2.1f)]
    // A hand that lay still only has to see it, and so has one that comes from elsewhere.
    [InlineData(true, true, 1, -3f, .1f, .4f)]
    [InlineData(true, false, 1, -.15f, .3f)]
    // The second half of a double click has seen no more than the first.
    [InlineData(true, true, 0, -3f, .2f, .4f)]
    [InlineData(true, true, 1, -3f, .2f, .4f, .6f)]
    public void A_press_is_never_for_what_has_only_just_come_up(bool isFinal, bool liesThere, int reached, params float[] clicks)
    {
        foreach (var isUncovered in (bool[])[false, true])
        {
            var presses = 0;
            var next = new Button("Buy", pressed: () => presses++)
            {
                Size = new(400, 200),
                IsFinal = isFinal,
                Shown = isUncovered,
            };
            // It comes later among the children, so it lies in front and takes the clicks made
            // before the swap, whether or not the other button is already there beneath it.
            var last = new Button("Shop") { Size = new(1900, 400) };
            var canvas = Scenes.Persistent.Add(new Canvas { Children = { next, last } });
            World.Step(Seen);
            // Time 0 is frame 0, so the first click has to come before it: a first click at .1
            // would start the loop at frame 5, past the swap. The frames after the last click let
            // it be released and take effect.
            for (var frame = (int)(clicks[0] * 60) - 1; frame < clicks[^1] * 60 + 9; frame++)
            {
                if (frame == 0)
                    (last.Shown, next.Shown) = (false, true);
                // Each click is held for two frames, so .35 gives frames 21 and 22.
                var isHeld = Array.Exists(clicks, click => frame - MathF.Round(click * 60) is >= 0 and < 2);
                // A hand that comes from elsewhere waits at a tenth of the width, outside the
                // smaller button but still on the wide one, and is in the middle from the frame
                // after the swap.
                Pointer.Feed(new(liesThere || frame > 0 ? .5f : .1f, .5f), isHeld);
                World.Step();
            }
            Assert.Equal(reached, presses);
            // The second round must not meet the buttons of the first.
            canvas.Destroy();
        }
    }

    [Fact]
    public void A_button_goes_pale_only_once_it_has_refused_a_press()
    {
        var (layer, mark) = (new InterfaceLayer(), new Mark());
        var buy = new Button("Buy")
        {
            Size = new(400, 200),
            IsFinal = true,
            Shown = false,
            Children = { mark },
        };
        var shop = new Button("Shop") { Size = new(400, 200) };
        // Assigned afterwards because the lambda uses the button itself, which a lambda in its own
        // initializer could not.
        shop.Pressed = () => (shop.Shown, buy.Shown) = (false, true);
        Scenes.Persistent.Add(new Canvas { Children = { shop, buy } });
        World.Step(Seen);
        Click(default);
        Assert.Equal(1, Opacity());
        Wait(.5f);
        // The button would still refuse a press at this point, but nobody has tried, so it must
        // not show it.
        Assert.Equal(1, Opacity());
        Click(default);
        Assert.InRange(Opacity(), .1f, .9f);
        Wait(1.1f);
        Assert.Equal(1, Opacity());
        // Unasked, under a hand that lay still.
        buy.Shown = false;
        World.Step();
        buy.Shown = true;
        Click(default);
        Assert.InRange(Opacity(), .1f, .9f);

        float Opacity()
        {
            // Gathering makes the graphics paint, and that is what renews the noted opacity.
            // Without it the value would be from an earlier picture.
            layer.Gather();
            return mark.Seen;
        }
    }

    /// <summary>Notes how clearly it is drawn.</summary>
    sealed class Mark : Graphic
    {
        public float Seen { get; private set; }

        protected override void Paint(Painter painter, Area area) => Seen = painter.Opacity;
    }

    [Fact]
    public void Presses_in_a_row_all_count()
    {
        var (bought, claimed) = (0, 0);
        var buy = Show(new Button("Buy", pressed: () => bought++) { Size = new(400, 200) });
        for (var i = 0; i < 5; i++)
            Click(default);
        Assert.Equal(5, bought);
        buy.Shown = false;

        // Each claim makes the next button.
        var rewards = Show(new Column(0));
        // The first claim is new and has to be waited for. Those that follow come up under a
        // clicking hand with no wait between, and IsPressedInARow lets them count.
        AddClaim();
        Wait(1.2f);
        for (var i = 0; i < 3; i++)
            Click(default);
        Assert.Equal(3, claimed);

        void AddClaim()
        {
            var claim = new Button("Claim") { Size = new(400, 200), IsPressedInARow = true };
            claim.Pressed = () =>
            {
                (claim.Shown, claimed) = (false, claimed + 1);
                AddClaim();
            };
            rewards.Add(claim);
        }
    }

    [Fact]
    public void A_double_click_pays_once_where_the_button_then_offers_the_next_thing()
    {
        var bought = 0;
        var buy = Show(new Button("Buy") { Size = new(400, 200) });
        // The parts are assigned from left to right, so the button is hidden and shown again
        // within one press. That makes it new, and the second click of a double click is refused.
        buy.Pressed = () => (buy.Shown, bought, buy.Shown) = (false, bought + 1, true);
        Click(default);
        Click(default);
        Assert.Equal(1, bought);
        Wait(1);
        Click(default);
        Assert.Equal(2, bought);
    }

    [Fact]
    public void A_press_is_not_for_what_the_wheel_has_just_brought_under_the_hand()
    {
        var bought = "";
        Button Buy(string thing) => new(thing, pressed: () => bought += thing) { Size = new(400, 300) };
        Show(new ScrollView(new Column(0)) { Size = new(400, 300), Children = { Buy("a"), Buy("b"), Buy("c") } });
        // The wheel is turned once in each round. The click .1 seconds later is refused and the
        // one after .3 counts, so only the last button is bought.
        foreach (var pause in (float[])[.1f, .3f])
        {
            Pointer.Feed(new(.5f), false, -2);
            World.Step();
            // Few hands turn a wheel without moving the mouse by a pixel.
            Pointer.Feed(new(.5f + 1 / 1920f, .5f), false);
            World.Step();
            Wait(pause);
            Click(default);
        }
        Assert.Equal("c", bought);
    }

    [Fact]
    public void A_list_follows_a_hand_that_sets_out_askew()
    {
        var list = Show(new ScrollView { Size = new(400, 300), Children = { new Spacer(100, 900) } });
        // The hand starts 15 units sideways and only then goes up. That first move must not settle
        // the direction, or the list would stay where it is. The list has 900 - 300 = 600 units to
        // go.
        foreach (var at in (Vector2[])[default, new(15, 0), new(15, 5), new(15, 60), new(15, 120)])
        {
            Pointer.Feed(at / new Vector2(1920, 1080) + new Vector2(.5f), true);
            World.Step();
        }
        Assert.True(list.Offset.Y > 40);
    }

    [Fact]
    public void A_canvas_on_a_canvas_keeps_its_place_and_comes_to_the_front()
    {
        var pressed = "";
        var lifted = new Button("Lifted", pressed: () => pressed = "lifted") { Size = new(100, 80) };
        var group = new Group();
        var row = Show(new Row(0) { Components = { group }, Children = { new Spacer(200, 80), lifted } });
        Scenes.Persistent.Add(new Canvas("Cover", 10) { Children = { new Dimmer() } });
        var place = Middle(lifted);
        Click(place);
        Assert.Equal("", pressed);
        // An order of 20 lifts the button above the cover's 10, though it still hangs in the row.
        lifted.Object.Add(new Canvas { Order = 20 });
        Wait(1);
        Assert.Equal(place, Middle(lifted));
        Click(place);
        Assert.Equal("lifted", pressed);
        // The lifted button still follows the row it belongs to, and below it also fades with the
        // row's group.
        row.Box.Position = new(0, 300);
        Assert.Equal(place + new Vector2(0, 300), Middle(lifted));
        Assert.NotNull(ScreenFinder.Find("Lifted"));
        group.Opacity = 0;
        Assert.Null(ScreenFinder.Find("Lifted"));
    }

    [Fact]
    public void What_a_grid_placed_stays_there_when_it_is_switched_off()
    {
        var (a, b) = (new Spacer(50, 50), new Spacer(50, 50));
        var grid = Show(new Grid(2, 10) { a, b });
        var place = Middle(b);
        // Hiding the first child would normally let the second move up. With the grid switched off
        // nobody places them again, so it stays.
        grid.Enabled = false;
        a.Shown = false;
        World.Step();
        Assert.Equal(place, Middle(b));
        grid.Enabled = true;
        a.Shown = true;
        grid.Columns = 1;
        World.Step();
        Assert.NotEqual(place, Middle(b));
    }

    [Fact]
    public void Coins_fly_to_the_purse_and_are_counted_there()
    {
        var (purse, arrived) = (new Spacer(100, 50) { At = Place.TopRight() }, 0);
        var coins = Show(
            new Particles("money/silver")
            {
                Lifetime = (.5f, 1),
                Target = purse,
                Arrived = () => arrived++,
            }
        );
        coins.Object.Parent!.Add(purse.Object);
        coins.Emit(40);
        World.Step(20);
        // After 20 frames, a third of a second, even the shortest life of .5 is not over. After 70
        // the longest, one second, is.
        Assert.Equal((40, 0), (coins.Alive, arrived));
        World.Step(50);
        Assert.Equal(40, arrived);
        Assert.Equal(0, coins.Alive);
    }

    [Fact]
    public void Scripts_find_what_can_be_seen()
    {
        var cover = new Card { Size = new(500, 300), At = Place.Left() };
        var faded = new Group { Opacity = 0 };
        Scenes.Persistent.Add(
            new Canvas
            {
                Children =
                {
                    new Text("Hidden") { At = Place.Left(100) },
                    new Text("Go Fish") { At = Place.Top() },
                    new Button("Go Fish") { At = Place.Bottom(), Name = "Start" },
                    new Text("Outside") { At = Place.Right(-400) },
                    new Text("Faded") { Components = { faded } },
                    cover,
                },
            }
        );
        World.Step();
        // Heights count from the bottom, so up to .2 means the button: it goes before the text at
        // the top that has the same words.
        Assert.InRange(ScreenFinder.Find("Go Fish")!.Value.Y, 0, .2f);
        Assert.NotNull(ScreenFinder.Find("Start"));
        Assert.Null(ScreenFinder.Find("Hidden"));
        Assert.Null(ScreenFinder.Find("Outside"));
        Assert.Null(ScreenFinder.Find("Faded"));
        cover.Shown = false;
        faded.Opacity = 1;
        Assert.NotNull(ScreenFinder.Find("Hidden"));
        Assert.NotNull(ScreenFinder.Find("Faded"));
    }

    sealed class EscapeTaker(string name, List<string> told) : Component, ITakesEscape
    {
        public bool Takes = true;

        public bool TakeEscape()
        {
            // Notes that it was asked, even when it then declines, so the list shows the order of
            // asking.
            told.Add(name);
            return Takes;
        }
    }

    [Fact]
    public void One_escape_is_taken_by_one_thing()
    {
        var told = new List<string>();
        var (scene, dialog, front) = (new EscapeTaker("scene", told), new EscapeTaker("dialog", told), new EscapeTaker("front", told));
        Scenes.Persistent.Add(new SceneObject("Scene", scene));
        Scenes.Persistent.Add(new Canvas("Front", 5) { Children = { new SceneObject("A", front) } });
        Scenes.Persistent.Add(new Canvas("Dialogs", 1) { Children = { new SceneObject("B", dialog) } });
        // The second frame lets go of the key, so that the next call is a new press and not the
        // same one held on.
        void Press()
        {
            Keys.Feed([Key.Escape]);
            World.Step();
            Keys.Feed([]);
            World.Step();
        }
        Press();
        Assert.Equal(["front"], told);
        front.Takes = false;
        dialog.Object.Active = false;
        Press();
        // The front one is asked again but declines, the dialog is inactive and passed over, and
        // so the question gets to the scene.
        Assert.Equal(["front", "front", "scene"], told);
    }

    [Fact]
    public void Toggles_of_a_group_are_on_one_at_a_time()
    {
        var group = new ToggleGroup();
        var changes = 0;
        var (a, b) = (new Toggle("A", true, _ => changes++) { Group = group }, new Toggle("B", false, _ => changes++) { Group = group });
        Show(new Row { a, b });
        Click(Middle(b));
        // One click makes two changes, since the toggle that goes off reports as well.
        Assert.Equal((false, true, 2), (a.IsOn, b.IsOn, changes));
        // The one that is on cannot be switched off while the group needs one, so this click
        // changes nothing.
        Click(Middle(b));
        Assert.True(b.IsOn);
        group.AllOffAllowed = true;
        Click(Middle(b));
        Assert.Null(group.On);
        // No callback runs for a silent change, so the count stays at 3 from the click before.
        a.SetSilently(true);
        Assert.Equal(3, changes);
    }

    [Fact]
    public void A_list_is_dragged_thrown_and_keeps_within_its_ends()
    {
        var pressed = 0;
        var list = new ScrollView { Size = new(300, 400) };
        list.Fill(Enumerable.Range(0, 20), number => new Button($"{number}", pressed: () => pressed++) { Size = new(200, 82) });
        Show(list);
        Assert.Equal(1600 - 18, list.Room.Y + 0, 1600f);
        // A vertical position of 1 is the start of the list and 0 its end, the opposite of the
        // offset, which grows from 0.
        Assert.Equal(new Vector2(0, 1), list.Position);
        Drag(new(0, -100), new(0, 100));
        var thrown = list.Offset.Y;
        // The drag begins and ends over buttons, but a hand that pulls the list presses none of
        // them.
        Assert.Equal(0, pressed);
        World.Step(20);
        Assert.True(list.Offset.Y > thrown);
        // Two fast pulls throw the list back past its start. The frames that follow give it time
        // to come to rest there.
        Drag(new(0, 100), new(0, -190), 3);
        Drag(new(0, 100), new(0, -190), 3);
        World.Step(120);
        Assert.Equal(1, list.Position.Y, .001);
        list.Position = new(0, 0);
        Assert.Equal(list.Room.Y, list.Offset.Y, .01);
        list.ScrollTo(list.Content.Object.Children[3]);
        // The fourth row begins at 300, so rows are 100 apart: 82 of height and 18 between.
        Assert.Equal(300, list.Offset.Y, .01);
    }

    [Fact]
    public void A_field_takes_what_is_typed_up_to_its_limit()
    {
        var ended = "";
        var field = Show(new TextField("Name", 6, text => ended = text));
        Click(default);
        void Type(string text, params Key[] held)
        {
            Keys.Feed(held, text);
            World.Step();
            Keys.Feed([]);
            World.Step();
        }
        // What looks like a tag is typed as six plain characters and fills the field, so the x
        // after it is refused.
        Type("Ru<b>a");
        Assert.Equal("Ru<b>a", field.Value);
        Type("x");
        Type("", Key.Left);
        Type("", Key.Backspace);
        Type("", Key.Home);
        Type("", Key.Delete);
        // Left and Backspace remove the bracket before the last letter, Home and Delete the first
        // letter.
        Assert.Equal("u<ba", field.Value);
        Type("", Key.Enter);
        Assert.Equal("u<ba", ended);
        Type("more");
        Assert.Equal("u<ba", field.Value);
    }

    [Fact]
    public void A_field_joins_accents_to_their_letters_and_says_which_letters_it_can_show()
    {
        var field = Show(new TextField("Name", 2));
        Click(default);
        void Type(string text)
        {
            Keys.Feed([], text);
            World.Step();
        }
        // Works while the field is empty: its own text is then blank, and the hint is the one text
        // left with words.
        string Hint() => field.Object.GetAllBelow<Text>(includeInactive: false).Single(static text => text.Value != "").Value;
        Type("太郎");
        Assert.Equal("", field.Value);
        Assert.Equal("Latin letters, please", Hint());
        PointerRouter.Select(null);
        Assert.Equal("Name", Hint());
        Click(default);
        // The Vietnamese keyboard of Windows types the tone by itself.
        Type("ê");
        Type("\u0303");
        Type("e\u0301e");
        // The tone joins the letter typed in the frame before, and an accent joined to its letter
        // takes up no room of its own. That makes two letters, so the last e is over the limit.
        Assert.Equal("ễé", field.Value);
    }

    [Fact]
    public void What_is_selected_is_replaced_cut_and_pasted()
    {
        var (field, other) = (new TextField("Name"), new TextField("Other", 5));
        Show(new Column { field, other });
        void Type(string text, params Key[] held)
        {
            Keys.Feed(held, text);
            World.Step();
            Keys.Feed([]);
            World.Step();
        }
        field.Value = "Runa of Halvik";
        field.Focus();
        Type("", Key.End);
        // Selects the last word, which the cut then takes to the clipboard.
        Type("", Key.Control, Key.Shift, Key.Left);
        Type("", Key.Control, Key.X);
        Assert.Equal("Runa of ", field.Value);
        // Removes "of " as one word, so that the paste lands right after "Runa ".
        Type("", Key.Control, Key.Backspace);
        Type("", Key.Control, Key.V);
        Assert.Equal("Runa Halvik", field.Value);
        // Double-click on the first word.
        Click(Middle(field) + new Vector2(-230, 0));
        Click(Middle(field) + new Vector2(-230, 0));
        // The double click has selected the first word, which the typing replaces. The invisible
        // space and the picture are dropped.
        Type("Zaz\u200b🎣");
        Assert.Equal("Zaz Halvik", field.Value);
        Type("", Key.Tab);
        Assert.True(other.HasFocus);
        Type("", Key.Control, Key.V);
        // The clipboard still holds the word cut before, and pasting stops at the limit of 5.
        Assert.Equal("Halvi", other.Value);
    }

    sealed class Cell : Widget
    {
        public Text Label = null!;
        public Action Press = null!;
        public List<Text> All = [];
        public int Pressed;
    }

    [Fact]
    public void A_copy_has_its_own_parts_and_callbacks()
    {
        var cell = new Cell { Label = new Text("One") };
        cell.Press = () => cell.Pressed++;
        cell.All.Add(cell.Label);
        // Two callbacks in a chain, both holding on to the cell. The clone's button must reach the
        // clone's Press and that one the clone's counter, so both have to be redirected.
        var button = new Button("Go", pressed: () => cell.Press());
        var root = Show(
            new Column
            {
                new SceneObject("Cell", cell) { cell.Label.Object, button.Object },
            }
        );
        var copy = root.Object.Children[0].Clone(root.Object).Require<Cell>();
        copy.Label.Value = "Two";
        World.Step(Seen);
        Assert.NotSame(cell.Label, copy.Label);
        // The label is referred to twice, and the copy must have one new label in both places, not
        // two.
        Assert.Same(copy.Label, copy.All[0]);
        Assert.Equal("One", cell.Label.Value);
        Assert.Equal("Two", copy.Object.Children[0].Require<Text>().Value);
        Click(Middle(copy.Object.GetBelow<Button>()!));
        Assert.Equal((0, 1), (cell.Pressed, copy.Pressed));
    }

    [Fact]
    public void Lists_keep_their_cells_and_late_pictures_find_only_who_waits()
    {
        var list = Show(new Row());
        void Fill(params string[] names) => list.Fill(names, static () => new Text(), static (cell, name) => cell.Value = name);
        Fill("a", "b", "c");
        var first = list.Object.Children[0];
        Fill("d");
        // The list reuses the cells it has and switches off the ones left over, so the first cell
        // is still the same object.
        Assert.Same(first, list.Object.Children[0]);
        Assert.Equal(["d"], list.Object.Children.Where(static child => child.Active).Select(static child => child.Require<Text>().Value));

        var picture = new Picture();
        // The second wait replaces the first, so a picture that arrives for the first is ignored
        // and the one shown meanwhile stays.
        var (early, late) = (picture.Await(), picture.Await("icons/clock"));
        early("icons/fish");
        Assert.Equal("icons/clock", picture.Sprite!.Name);
        late("icons/hook");
        Assert.Equal("icons/hook", picture.Sprite!.Name);
    }

    sealed class Spacer : Widget
    {
        public Spacer(float width, float height)
        {
            // A width of 0 leaves Width unset, so that Grow in a row or an anchor that fills can
            // decide it.
            if (width > 0)
                Width = width;
            Height = height;
        }
    }
}
