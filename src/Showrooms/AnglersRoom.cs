/*
 * Lines up a figure for every body and outfit on a deck and plays the same act on all of them at
 * once, in an endless round. Build sets up light, camera, caption and deck, then adds the
 * component, whose OnCreate makes the figures. OnUpdate counts down the current act, calls Begin
 * for the next one and moves the camera. Begin works by the position of an act in Acts, so the
 * order of that table and the numbers tested there must change together.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// Both anglers in all colours, going through what they do on a lake. Drag or use the arrow keys to walk around them
/// and to come nearer.
/// </summary>
public sealed class AnglersRoom : Component
{
    /// <summary>Seconds of each act.</summary>
    static readonly (string Name, float Length)[] Acts =
    [
        ("Waiting", 2.5f),
        ("Drawing back", .9f),
        ("Casting", 2.6f),
        ("Winding in", 2.5f),
        ("Fighting", 5),
        ("Showing off", 3.5f),
    ];

    static readonly string[] Catches = ["FishLargemouthBass", "FishNorthernPike", "FishBluegillSunfish", "FishMahiMahi"];

    /// <summary>How many sponsors' badges each figure wears.</summary>
    static readonly int[] BadgeCounts = [0, 1, 3, int.MaxValue, 2, 5, 7, int.MaxValue];

    readonly List<AnglerAnimator> people = [];
    /// <summary>
    /// The fish of the current act with their holders. OnUpdate carries them and Begin destroys
    /// them, so the list is empty outside the last act.
    /// </summary>
    readonly List<(Fisherman Holder, FishRenderer Fish)> shown = [];
    Text caption = null!;
    Camera camera = null!;
    /// <summary>
    /// The time starts at 0, so the first update begins an act at once.
    /// </summary>
    float time,
        angle = 188,
        away = 10.5f;
    /// <summary>
    /// Stands before the first act: (-1 + 1) % 6 gives act 0.
    /// </summary>
    int act = -1;

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        SceneLight.SunDirection = Vector3.Normalize(new Vector3(-.5f, .75f, .35f));
        (SceneLight.SunColour, SceneLight.AmbientIntensity) = (new Vector3(.78f, .72f, .60f), .82f);
        // Made before the canvas, whose initializer stores the caption in it, and added to the
        // scene last, when both camera and caption are set.
        var room = new AnglersRoom
        {
            camera = new Camera { FieldOfView = 32, BackgroundColour = new Vector4(.72f, .86f, .88f, 1) },
        };
        scene.Add(new SceneObject("Camera", room.camera));
        scene.Add(
            new Canvas("Anglers")
            {
                Children =
                {
                    new TopBar("Anglers"),
                    (
                        room.caption = new Text("", 40)
                        {
                            At = Place.Bottom(40),
                            Colour = Palette.Cream,
                            OutlineColour = Palette.Night,
                            OutlineWidth = 8,
                        }
                    ),
                },
            }
        );
        var deck = new MeshBuilder();
        // Planks .285 wide at every .30 leave gaps of .015, and every second one is slightly
        // darker.
        for (var i = -15; i <= 15; i++)
            deck.Box(
                new Vector3(i * .30f, -.03f, 0),
                new Vector3(.285f, .06f, 2.6f),
                new Vector3(.66f, .52f, .36f) * (i % 2 == 0 ? 1 : .94f),
                null,
                .012f
            );
        scene.Add(new SceneObject("Deck", new MeshRenderer(deck.ToGpu(), Material.Plain())));
        scene.Add(new SceneObject("People", room));
    }

    protected override void OnCreate()
    {
        var place = 0;
        foreach (var body in AnglerModel.Bodies.Values)
            for (var outfit = 0; outfit < body.Outfits.Length; outfit++)
            {
                // int.MaxValue takes all the sponsors there are. The counts repeat after eight
                // figures.
                var badges = Sponsorship
                    .All.Take(BadgeCounts[place % BadgeCounts.Length])
                    .Select(static sponsor => sponsor.IconResource ?? "");
                var person = new AnglerModel(body).Place(Wardrobe.Paint(body, outfit, [.. badges]));
                // Figures stand 1.1 apart. With eight of them the row runs from -3.85 to 3.85 and
                // so is centred on 0. The increment happens here, so the badges above use the old
                // number and the rod below the next one.
                person.Transform.LocalPosition = new Vector3((place++ - 3.5f) * 1.1f, 0, 0);
                Object.Add(person);
                // Steps of seven through the catalogue give neighbours different rods; the
                // remainder keeps the index within it.
                var rod = GearRecords.Rods.Values.ElementAt(place * 7 % GearRecords.Rods.Count);
                person.Require<Fisherman>().Rod = GameTemplates.Get(rod.Template)!.Clone().Get<RodBehavior>();
                people.Add(person.Require<AnglerAnimator>());
            }
    }

    protected override void OnUpdate()
    {
        foreach (var (holder, fish) in shown)
            holder.Carry(fish);
        // What is left over when an act ends is dropped, as Begin sets the full length of the
        // next.
        time -= Clock.DeltaTime;
        if (time <= 0)
            Begin((act + 1) % Acts.Length);
        // Keys turn by 60 degrees a second, and both together cancel out. The pointer's movement
        // is not scaled by the frame time.
        angle +=
            (Keys.IsHeld(Key.Right) ? 60 : 0) * Clock.DeltaTime
            - (Keys.IsHeld(Key.Left) ? 60 : 0) * Clock.DeltaTime
            + (Pointer.IsHeld ? Pointer.Moved.X * 200 : 0);
        // Each press multiplies the distance: from 10.5, Up gives 7.35, while Down would give 14.7
        // and is held at 14.
        if (Keys.WentDown(Key.Up) || Keys.WentDown(Key.Down))
            away = Math.Clamp(away * (Keys.WentDown(Key.Up) ? .7f : 1.4f), 1.5f, 14);
        var turn = Maths.Euler(8, angle, 0);
        camera.Transform.Rotation = turn;
        // The camera looks at a face from near, and at all figures from afar.
        var near = Maths.InverseLerp(5, 2, away);
        // The camera stands back from its target against its own view direction. From 5 units to 2
        // the target slides from the middle of the row to x = -.55, where the fourth figure
        // stands, and rises from 1.15 to 1.45. At 3.5 it is halfway: -.275 and 1.30.
        camera.Transform.Position =
            new Vector3(-.55f * near, Maths.Lerp(1.15f, 1.45f, near), 0) - Vector3.Transform(Vector3.UnitZ, turn) * away;
    }

    void ShowFish(Fisherman holder, string species)
    {
        var fish = Object.Add(GameTemplates.Get(species)!.Clone()).Require<FishRenderer>();
        // Fish shorter than .4 are held in one hand, longer ones on both arms.
        holder.Animator.Holds = fish.Length < .4f ? CatchHold.InHand : CatchHold.OnArms;
        fish.Transform.Rotation = holder.CatchRotation(fish);
        shown.Add((holder, fish));
    }

    void Begin(int next)
    {
        act = next;
        (caption.Value, time) = (Acts[act].Name, Acts[act].Length);
        // Destroyed before the list is cleared, or nothing would refer to them any more and they
        // would stay in the scene.
        foreach (var (_, fish) in shown)
            fish.Object.Destroy();
        shown.Clear();
        // Every figure gets all its values again in each act, which also ends the pose of the act
        // before.
        for (var i = 0; i < people.Count; i++)
        {
            var person = people[i];
            person.Swing = act == 1;
            // Spreads the casts evenly from 0 for the first figure to 1 for the last; with eight,
            // the steps are 1/7.
            if (act == 2)
                person.Cast((float)i / (people.Count - 1));
            person.Reeling = act == 3 ? 1.4f : 0;
            (person.Fighting, person.Tension, person.PullSide) = (act == 4, .3f + .1f * i, i % 2 == 0 ? -.7f : .6f);
            // Reset first, because ShowFish sets it again in the last act.
            person.Holds = null;
            if (act == 5)
                ShowFish(person.Object.Require<Fisherman>(), Catches[i % Catches.Length]);
        }
    }
}
