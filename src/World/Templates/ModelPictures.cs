using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Pictures of all models, as icons show them. Opened as a scene it makes those that are missing and ends the program.</summary>
public sealed class ModelPictures : Component
{
    /// <summary>The width and height of most pictures, in pixels.</summary>
    const int Side = 512;

    public static string Folder => DataFolder.File("portraits");

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        scene.Add(new SceneObject("Pictures", new ModelPictures()));
    }

    protected override void OnStart() => StartRoutine(TakeAll());

    static IEnumerator TakeAll()
    {
        Directory.CreateDirectory(Folder);
        foreach (var body in FishBodies.All.Values)
            if (Save(body.Id, () => OfFish(body)))
                yield return null;
        foreach (var lure in GearRecords.Lures.Values)
            if (Save(lure.Id, () => OfLure(lure)))
                yield return null;
        foreach (var rod in GearRecords.Rods.Values)
            if (Save(rod.Id, () => OfRod(rod)))
                yield return null;
        foreach (var reel in GearRecords.Reels.Values)
            if (Save(reel.Id, () => OfReel(reel)))
                yield return null;
        foreach (var line in GearRecords.Lines.Values)
            if (Save(line.Id, () => OfLine(line)))
                yield return null;
        App.Quit();
    }

    static bool Save(string id, Func<Func<Bitmap>> prepare)
    {
        var file = Path.Combine(Folder, id + ".png");
        if (File.Exists(file))
            return false;
        File.WriteAllBytes(file, prepare()().ToPng());
        return true;
    }

    // Each of these builds the model, on any thread; what it answers takes the picture, on the main one.

    public static Func<Bitmap> OfLure(LureBody lure, int width = Side, int height = Side)
    {
        // Spoons are flat, and so are turned to show their face.
        var turn = lure.Family == "spoon" ? Maths.Euler(0, 0, -70) : Quaternion.Identity;
        var model = new LureModel(lure);
        return () =>
        {
            using (model)
                return Portrait.Take(
                    LureTemplate.Make(model),
                    width,
                    height,
                    Maths.Euler(0, 0, -26) * Maths.Euler(-24, 0, 0) * Maths.Yaw(72) * turn
                );
        };
    }

    /// <summary>
    /// The picture of a rod, modelled short and stout so that handle, reel and the colour of the blank can be told apart.
    /// </summary>
    public static Func<Bitmap> OfRod(RodBody rod)
    {
        var family = rod.Family;
        var stout = family with
        {
            Length = .3f * family.Length,
            Power = 3.2f * family.Power,
            Wrap = Vector3.Lerp(family.Blank, family.Wrap, .2f),
        };
        var (model, reel) = (new RodModel(rod with { Family = stout }), new ReelModel(GearRecords.ReelFor(rod)));
        return () =>
        {
            using (reel)
            {
                var place = RodBehavior.Place(model, reel);
                var picture = Portrait.Take(place, Side, Side, Maths.Euler(0, 0, 45) * Maths.Yaw(90));
                place.DestroyNow();
                return picture;
            }
        };
    }

    public static Func<Bitmap> OfReel(ReelBody reel)
    {
        var model = new ReelModel(reel);
        return () =>
        {
            using (model)
                return Portrait.Take(model.Place(), Side, Side, Maths.Euler(-14, 0, 0) * Maths.Yaw(128));
        };
    }

    public static Func<Bitmap> OfLine(LineBody line)
    {
        var model = new LineSpool(line);
        return () =>
        {
            using (model)
                return Portrait.Take(model.Place(), Side, Side, Maths.Euler(-18, 0, 0) * Maths.Yaw(38));
        };
    }

    public static Func<Bitmap> OfFish(FishBody body)
    {
        var model = new FishModel(body);
        return () =>
        {
            using (model)
            {
                var fish = new SceneObject(
                    body.Name,
                    new FishRenderer(model)
                    {
                        Pose = new FishPose
                        {
                            Beat = .45f,
                            Phase = 1.1f,
                            Stiff = body.Swim.Stiff,
                        },
                    }
                );
                // Looking to the right, a little towards the viewer; heads with wings are seen from above.
                return Portrait.Take(
                    fish,
                    640,
                    360,
                    body.Flat ? Maths.Euler(0, 90, -90)
                        : body.Eye.Aside > 0 ? Maths.Euler(-body.Lean, 0, 0) * Maths.Yaw(104)
                        : Maths.Yaw(94)
                );
            }
        };
    }
}
