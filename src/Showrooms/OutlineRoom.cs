/*
 * Shows two models side by side, each in its own ModelView, to try the outline effect and turning
 * by drag. Build makes the views first, because the effect belongs on the lure view's camera, then
 * lays out the canvas and at last puts the models into the views. MakeLure and MakeReed mark their
 * objects for the effect: one to be outlined, one to hide the outline, and the beads to be left
 * out.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A lure with its outline behind a reed, and a fish on show. Both turn with a drag and come nearer with the wheel.</summary>
public static class OutlineRoom
{
    public static void Build(Scene scene)
    {
        var (lureView, fishView) = (MakeView("Lure"), MakeView("Fish"));
        var outline = lureView.RenderCamera.Object.Add(HighlightsPostEffect.ForPreview());
        scene.Add(
            new Canvas("Outline")
            {
                new Backdrop(),
                new TopBar("Models on show"),
                new Row(40)
                {
                    At = Place.Center(0, -50),
                    Children =
                    {
                        Showcase(lureView, "The beads have no outline, and the reed hides it."),
                        Showcase(fishView, "Drag to turn it. The wheel brings it nearer."),
                    },
                },
            }
        );

        lureView.Show(MakeLure(), Maths.Yaw(-80));
        // The reed hangs beside the pivot and not under it, so it stays where it is when the pivot
        // turns.
        lureView.Pivot.Parent!.Add(MakeReed());
        // A clone, so that the swimming is added to this fish and not to the shared template.
        var fish = GameTemplates.Get("FishLargemouthBass")!.Clone();
        fish.Add(new FakeAnimateSwim());
        fishView.Show(fish, Maths.Yaw(-105));
        // Both choices switch the same effect, which leaves the models and the camera as they are
        // between the two pictures.
        FrameComparison.Offer([("with the outline", () => outline.Enabled = true), ("without it", () => outline.Enabled = false)]);
    }

    static ModelView MakeView(string name)
    {
        var view = new ModelView
        {
            Name = name,
            Size = new(780, 560),
            Zoom = 1.3f,
        };
        RotateFishOnDrag.AddTo(view);
        return view;
    }

    static Panel Showcase(ModelView view, string caption) => new(16) { view, new Note(caption) };

    static SceneObject MakeLure()
    {
        var model = GearModels.Lure("lure_classicdrifter");
        var lure = LureTemplate.Make(model).Find("Model")!.Clone();
        var length = model.Record.Length;
        var beads = new MeshBuilder { Extra = Tackle.Painted };
        // Places follow the lure's length, so the beads fit a lure of another size: they sit at
        // .58, .68 and .78 of it along Z.
        for (var i = 0; i < 3; i++)
            beads.Ball(new Vector3(0, 0, length * (.58f + .1f * i)), new Vector3(length * .04f), 18, 12, _ => Rgba.Hex("#E8382C"));
        lure.Add(
            new SceneObject("teaser beads", new OwnMeshRenderer(beads.ToGpu(), Material.Plain())) { Tag = HighlightsPostEffect.NoHighlight }
        );
        lure.Add(new HighlightObject());
        return lure;
    }

    static SceneObject MakeReed()
    {
        var mesh = new MeshBuilder();
        // The stem thins towards the top and leans to +X, one radius for each point.
        mesh.Tube([new(0, -.1f, 0), new(.002f, 0, 0), new(.0048f, .05f, 0)], [.0026f, .0022f, .001f], 12, _ => Rgba.Hex("#5C7F35"));
        // Sits on the leaning stem: at height .032 the stem has reached about .002 + .64 * .0028 =
        // .0038.
        mesh.Ball(new Vector3(.0038f, .032f, 0), new Vector3(.004f, .012f, .004f), 14, 10, _ => Rgba.Hex("#7A4E2A"));
        return new SceneObject("Reed", new OwnMeshRenderer(mesh.ToGpu(), Material.Plain()), new HighlightOccluder())
        {
            Transform = { LocalPosition = new Vector3(.018f, 0, -.075f) },
        };
    }
}
