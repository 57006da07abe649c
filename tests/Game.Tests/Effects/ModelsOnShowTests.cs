/*
 * Covers models as they are put on show: turning and zooming by pointer, a fish that alternates
 * between calm and fighting, and the choice of parts that get an outline. The first test feeds the
 * pointer one frame at a time, the second steps through frame counts close to each change, and the
 * third reads the outlined renderers without stepping the world.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public class ModelsOnShowTests : CleanTest
{
    [Fact]
    public void A_model_turns_with_a_drag_coasts_to_a_stop_and_comes_and_goes_only_so_far()
    {
        var view = new ModelView { Size = new(800) };
        RotateFishOnDrag.AddTo(view);
        Scenes.Persistent.Add(new Canvas { view });
        float Turned() => Maths.Angle(Quaternion.Identity, view.Pivot.Transform.Rotation);
        // Plays one frame of pointer input at mid-height, with x as a share of the window.
        void Hand(float x, bool held, float wheel = 0)
        {
            Pointer.Feed(new(x, .5f), held, wheel);
            World.Step();
        }

        // A press that begins at .1 and is then dragged to the middle must not turn the model.
        Hand(.1f, false);
        Hand(.1f, true);
        Hand(.5f, true);
        Hand(.5f, false);
        Assert.Equal(0, Turned());

        // The first round only presses; the other ten move by .005 each. A drag of .05 turns the
        // model by 18 degrees, or 360 for the whole width.
        for (var i = 0; i <= 10; i++)
            Hand(.5f + i * .005f, true);
        Assert.Equal(18, Turned(), .1f);
        // Two seconds after release the model has coasted on from 18 to between 30 and 50 degrees,
        // and must then stand still.
        for (var i = 0; i < 120; i++)
            Hand(.55f, false);
        var atRest = Turned();
        Assert.InRange(atRest, 30, 50);
        World.Step(30);
        Assert.Equal(atRest, Turned(), .05f);

        // The view at the start is also the farthest: wheeling in stops at 20, and wheeling out by
        // more than was wheeled in ends here again.
        var fitting = view.RenderCamera.FieldOfView;
        Hand(.5f, false, wheel: 1);
        Assert.InRange(view.RenderCamera.FieldOfView, 21, 29);
        Hand(.5f, false, wheel: 30);
        Assert.Equal(20, view.RenderCamera.FieldOfView);
        Hand(.5f, false, wheel: -30);
        Assert.Equal(fitting, view.RenderCamera.FieldOfView);
    }

    [Fact]
    public void A_fish_on_show_breathes_and_thrashes_in_turns()
    {
        var fish = Scenes.Persistent.Add(GameTemplates.Get("FishYellowPerch")!.Clone());
        fish.Add(new FakeAnimateSwim());
        // The frames add up to 275, 279, 551 and 556, so each change is caught within a few
        // frames: calm to fighting after 275, and back to calm after 551.
        foreach (var (frames, thrashes) in ((int, bool)[])[(275, false), (4, true), (272, true), (5, false)])
        {
            World.Step(frames);
            Assert.Equal(thrashes, fish.Require<FishAnimator>().Fighting);
            Assert.InRange(fish.Require<FishRenderer>().MouthWeight, 25, 100);
        }
    }

    [Fact]
    public void The_outline_leaves_out_tagged_parts_particles_and_what_is_gone()
    {
        static SceneObject Piece(string name, string tag = "") =>
            new(name, new MeshRenderer(new GpuMesh(RippleDeform.Grid(1, 1)), Material.Plain())) { Tag = tag };
        // Sorted by name, so the order in which renderers are collected does not matter.
        static string Outlined() => string.Join(" ", HighlightsPostEffect.Silhouettes.Select(renderer => renderer.Name).Order());
        var lure = new SceneObject("Lure", new HighlightObject(), new ParticleSystem(ParticleKind.Bubble))
        {
            Piece("body"),
            Piece("hook"),
            Piece("teaser", "NoHighlight"),
        };
        Scenes.Persistent.Add(lure);
        Assert.Equal("body hook", Outlined());
        // Destroyed at once, without a frame, and the outline must already leave it out.
        lure.Find("hook")!.DestroyNow();
        Assert.Equal("body", Outlined());
        lure.Require<HighlightObject>().Enabled = false;
        Assert.Equal("", Outlined());
    }
}
