/*
 * Checks the engine's timed actions: curves, easing, moves, turns, fades, tints and counted
 * numbers. Most tests build an action from a transform, text or scene object, push it on by hand
 * with Update and compare the property it drives with a value worked out on paper. Update takes
 * the time passed since the last call, not an absolute time, so two calls of .5 complete an action
 * of length 1. Finish jumps to the end. The fade test also lets World.Step run actions that were
 * added to a scene object.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Tests;

public class TweenTests : CleanTest
{
    static SceneObject Place(SceneObject thing) => Scenes.Persistent.Add(thing);

    /// <summary>
    /// Expected values are Bezier sums over the control points. For 0, .1, .15, 1 at half time the
    /// weights are 1/8, 3/8, 3/8, 1/8, so .0375 + .05625 + .125 = .21875. A single point is a
    /// constant, and five points give 1 - .5^4 = .9375.
    /// </summary>
    [Theory]
    [InlineData(new[] { 7f }, .5f, 7f)]
    [InlineData(new[] { 0f, 10 }, .25f, 2.5f)]
    [InlineData(new[] { 0f, 10, 0 }, .5f, 5f)]
    [InlineData(new[] { 0f, .1f, .15f, 1 }, .5f, .21875f)]
    [InlineData(new[] { 0f, 1, 1, 1, 1 }, .5f, .9375f)]
    public void Values_follow_their_curves(float[] points, float time, float expected)
    {
        var seen = 0f;
        var action = new RunnableBezierAction(1, values => seen = values[0], points);
        action.Update(time);
        Assert.Equal(expected, seen, 1e-5f);
        action.Finish();
        Assert.Equal(points[^1], seen, 1e-5f);
    }

    [Fact]
    public void Easing_bends_the_time_of_what_it_holds()
    {
        float Played(Func<DurationAction, DurationAction> ease)
        {
            // With a length of 1, the Elapsed of the held action is the eased fraction itself.
            // EaseIn gives .21875 at half time, and EaseOut mirrors it as 1 - .21875 = .78125.
            var move = new RunnableAction(null, 1);
            ease(move).Update(.5f);
            return move.Elapsed;
        }
        Assert.Equal(.21875f, Played(action => action.EaseIn()), 1e-5f);
        Assert.Equal(.78125f, Played(action => action.EaseOut()), 1e-5f);
        Assert.Equal(.5f, Played(action => action.EaseInEaseOut()), 1e-5f);
        Assert.Equal(.5f, Played(action => action.EasePolynomial(3)), 1e-5f);

        var done = false;
        // The curve stays at .2, yet Update(1) reports the end and the callback runs: completion
        // follows the outer time and not the eased one.
        Assert.True(new RunnableAction(() => done = true, 1).Ease(_ => .2f).Update(1));
        Assert.True(done);
    }

    /// <summary>
    /// Pairs a message with the call that must raise it. The calls are wrapped in lambdas so that
    /// they throw inside Assert.Throws and not while the test data is being built.
    /// </summary>
    public static TheoryData<string, Action> Mistakes =>
        new()
        {
            { "Bezier actions must have at least one array to animate over.", () => _ = new RunnableBezierAction(1, _ => { }) },
            {
                "Bezier action control arrays must have at least one value.",
                () =>
                    _ = new RunnableBezierAction(
                        1,
                        _ => { },
                        [
                            [],
                        ]
                    )
            },
            { "A distort time action must have an order of at least 2", () => DistortTimeAction.BezierEaseFunction(0) },
            {
                "The elements in a distort time action's control points must be monotonically increasing",
                () => DistortTimeAction.BezierEaseFunction(0, .6f, .5f, 1)
            },
            { "Bad power 0; powers must be positive", () => DistortTimeAction.PolynomialEaseFunction(0) },
            { "Fade Actions must always start and end at an opacity above 0.", () => Tween.Opacity(new Text("x"), 1, [.5f, -.1f]) },
            {
                "Color Actions must have either 3 or 4 control point arrays.",
                () =>
                    Tween.Tint(
                        new Text("x"),
                        1,
                        [
                            [1f],
                            [1f],
                        ]
                    )
            },
        };

    /// <summary>
    /// Assert.Throws accepts the exact type ArgumentException, no subclass, and the whole message
    /// is compared. Passing a parameter name to the exception would append it to Message and break
    /// these cases.
    /// </summary>
    [Theory]
    [MemberData(nameof(Mistakes))]
    public void Impossible_curves_are_refused(string message, Action make) =>
        Assert.Equal(message, Assert.Throws<ArgumentException>(make).Message);

    [Fact]
    public void Moves_start_where_the_last_one_ended_and_can_be_played_again()
    {
        var transform = Place(new SceneObject("Float") { Transform = { Position = new(5, 5, 0) } }).Transform;
        // Made while the transform is at (5, 5, 0) but played second. It must take its start when
        // it begins to run, at zero, or the sequence would not end at (10, 0, 0).
        var by = transform.MoveBy(1, new Vector3(10, 0, 0));
        var moves = transform.MoveTo(1, Vector3.Zero) + by;
        moves.Update(.5f);
        Assert.Equal(new Vector3(2.5f, 2.5f, 0), transform.Position);
        moves.Update(1.5f);
        Assert.Equal(new Vector3(10, 0, 0), transform.Position);
        by.Rewind();
        by.Finish();
        // Rewinding lets the relative move start again from the present place, so another 10 is
        // added to x.
        Assert.Equal(new Vector3(20, 0, 0), transform.Position);

        // Relative points are offsets from the start at (20, 0, 0). At half time the curve gives
        // .5 * (0, 8, 0) + .25 * (4, 0, 0) = (1, 4, 0).
        Tween.Position(transform, 1, [default, new(0, 8, 0), new(4, 0, 0)], BezierAction.OffsetType.Relative).Update(.5f);
        Assert.Equal(new Vector3(21, 4, 0), transform.Position);
    }

    [Fact]
    public void Scales_turns_and_poses()
    {
        var thing = Place(new SceneObject("Thing")).Transform;
        Tween.Scale(thing, 1, [1, 2]).Update(.5f);
        Assert.Equal(new Vector3(1.5f), thing.LocalScale);

        var quarter = Maths.Euler(0, 0, 90);
        thing.RotateTo(1, quarter).Update(.5f);
        // Half of a 90 degree turn is 45 degrees, and a quaternion holds the half angle: sin 22.5
        // = .3827 in Z and cos 22.5 = .9239 in W.
        Assert.Equal(.3827f, thing.Rotation.Z, 1e-3f);
        Assert.Equal(.9239f, thing.Rotation.W, 1e-3f);
        thing.Rotation = quarter;
        thing.RotateBy(1, quarter).Finish();
        // Two quarter turns make 180 degrees. The sign is dropped because a quaternion and its
        // negative are the same rotation.
        Assert.Equal(1, MathF.Abs(thing.Rotation.Z), 1e-4f);

        var target = Place(new SceneObject("Target") { Transform = { Position = new(1, 2, 3), LocalScale = new(3) } });
        var follow = thing.AnimateTo(1, target.Transform);
        // Moving the target after AnimateTo was called has no effect on the end pose, so the
        // action works from a pose taken at creation and does not track the target.
        target.Transform.Position = default;
        follow.Finish();
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(3)), (thing.Position, thing.LocalScale));
    }

    [Fact]
    public void An_object_faded_out_can_be_faded_in_again_as_it_was()
    {
        var (title, picture) = (new Text("Title"), new Picture { Opacity = .4f });
        var card = Place(
            new Canvas("Screen")
            {
                Children =
                {
                    new Row { title, picture },
                },
            }
        ).Children[0];
        var fade = card.FadeTo(1, 0);
        // Three fits the row plus the title and the picture inside it. The children fade from
        // their own opacity, so half way the picture is at .2 and not at .5.
        Assert.Equal(3, fade.Count);
        fade.Update(.5f);
        Assert.Equal((.5f, .2f), (title.Opacity, picture.Opacity));
        (title.Opacity, picture.Opacity) = (1, .4f);

        // The fades are run by a separate object that stays active when FadeOut switches the card
        // off.
        var screen = Place(new SceneObject("Screen"));
        screen.AddAction(card.FadeOut(.2f));
        World.Step(6);
        Assert.InRange(title.Opacity, .4f, .6f);
        World.Step(10);
        Assert.False(card.Active);
        // Once the card is inactive its opacities are back at 1 and .4. FadeIn relies on this,
        // since it has no other record here of how strong the picture was.
        Assert.Equal((1, .4f), (title.Opacity, picture.Opacity));

        screen.AddAction(card.FadeIn(.2f));
        World.Step(6);
        Assert.True(card.Active);
        Assert.InRange(picture.Opacity, .15f, .25f);
        World.Step(10);
        Assert.Equal((1, .4f), (title.Opacity, picture.Opacity));
    }

    [Fact]
    public void Colours_move_with_or_without_their_opacity()
    {
        var text = new Text("x") { Colour = Colour.Black };
        // Three arrays drive red, green and blue and leave alpha alone: the .3 set between the two
        // updates survives to the end. A single value such as [0] holds that channel constant.
        var toRed = Tween.Tint(
            text,
            1,
            [
                [0, 1],
                [0],
                [0],
            ]
        );
        toRed.Update(.5f);
        text.Colour = text.Colour.WithAlpha(.3f);
        toRed.Update(.5f);
        Assert.Equal(new Colour(1, 0, 0, .3f), text.Colour);
        text.Object.FadeColorTo(1, Colour.White).Update(1);
        Assert.Equal(Colour.White, text.Colour);
    }

    [Fact]
    public void Numbers_are_counted_towards_their_end()
    {
        var text = new Text("0");
        text.Count(1, 0, 100).Update(.5f);
        Assert.Equal("50", text.Value);
        var up = text.CountTo(1, 100, "{0} fish");
        // The text shows whole numbers and reaches its end a little early: 100 at .991 of the way
        // up, and 0 at .995 of the way down.
        up.Update(.991f);
        Assert.Equal("100 fish", text.Value);
        text.Count(1, 100, 0).Update(.995f);
        Assert.Equal("0", text.Value);
        text.Value = "1,000";
        // Half way to 4000 is shown as 2,000, which means a start of 0. The grouped text "1,000"
        // is not taken as a starting number; that would give 2,500.
        text.CountTo(1, 4000, style: "N0").Update(.5f);
        Assert.Equal("2,000", text.Value);
        // A style that is no valid format string is shown as it stands and does not throw.
        text.Count(1, 0, 5, "{0} {").Finish();
        Assert.Equal("{0} {", text.Value);
    }

    [Fact]
    public void Words_from_outside_bring_no_tags_into_a_text()
    {
        // Holds a complete tag and an unclosed one that runs straight into the closing tag of the
        // template. Plain strips the template's own tags, while the name must come through letter
        // for letter.
        const string name = "<color=red>Bob</color> <b";
        Assert.Equal($"{name} fishes", new Text($"<b>{Text.AsWritten(name)}</b> fishes").Plain);
    }
}
