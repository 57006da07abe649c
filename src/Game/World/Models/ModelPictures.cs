/*
 * Takes a portrait of each fish, lure, rod, reel and line record and saves it as a PNG named after
 * its id. `Build` puts the component into a scene, whose start runs `TakeAll`; that asks `Save`
 * for one record after another and quits at the end. The Take methods build a model, pose it and
 * free it again, and can be called by themselves for other sizes.
 */
using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Pictures of all models, as icons show them. Opened as a scene it makes those that are missing and ends the program.
public sealed class ModelPictures : Component
{
    public static string Folder => DataFolder.File("portraits");

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        scene.Add(new SceneObject("Pictures", new ModelPictures()));
    }

    protected override void OnStart() => StartRoutine(TakeAll());

    /// <summary>
    /// Yields only after a picture was made. A frame thus makes one at most, and those already
    /// there are passed without waiting.
    /// </summary>
    static IEnumerator TakeAll()
    {
        Directory.CreateDirectory(Folder);
        foreach (var body in FishBodies.All.Values)
            if (Save(body.Id, () => TakeFish(body)))
                yield return null;
        foreach (var lure in GearRecords.Lures.Values)
            if (Save(lure.Id, () => TakeLure(lure)))
                yield return null;
        foreach (var rod in GearRecords.Rods.Values)
            if (Save(rod.Id, () => TakeRod(rod)))
                yield return null;
        foreach (var reel in GearRecords.Reels.Values)
            if (Save(reel.Id, () => TakeReel(reel)))
                yield return null;
        foreach (var line in GearRecords.Lines.Values)
            if (Save(line.Id, () => TakeLine(line)))
                yield return null;
        App.Quit();
    }

    /// <summary>
    /// An existing file is kept even if its record has changed; delete it to have it made again.
    /// `take` runs only when the file is missing, so no model is built in vain. All kinds share one
    /// folder, so ids must differ between them, or the later one counts as done.
    /// </summary>
    static bool Save(string id, Func<Picture> take)
    {
        var file = Path.Combine(Folder, id + ".png");
        if (File.Exists(file))
            return false;
        File.WriteAllBytes(file, take().ToPng());
        return true;
    }

    public static Picture TakeLure(LureBody lure, int width = 512, int height = 512)
    {
        // Disposed only when the method returns, after the portrait has used it.
        using var model = new LureModel(lure);
        // Spoons are flat.
        var turn = lure.Family == "spoon" ? Maths.Euler(0, 0, -70) : Quaternion.Identity;
        // The rightmost rotation acts first, so a spoon is turned before the yaw of 72 that is
        // common to all lures.
        return Portrait.Take(model.Place(), width, height, Maths.Euler(0, 0, -26) * Maths.Euler(-24, 0, 0) * Maths.Yaw(72) * turn);
    }

    /// A short one, so that handle and reel can be told apart.
    public static Picture TakeRod(RodBody rod, int width = 512, int height = 512)
    {
        using var onIt = new ReelModel(GearRecords.ReelFor(rod));
        // Both `with` expressions make copies, so the rod kept in `GearRecords` keeps its real
        // length.
        var place = RodBehavior.Place(new RodModel(rod with { Family = rod.Family with { Length = .62f } }), onIt);
        var picture = Portrait.Take(place, width, height, Maths.Euler(0, 0, 45) * Maths.Yaw(90));
        // Destroyed by hand so that the objects are gone before `onIt` is disposed at the return.
        place.DestroyNow();
        return picture;
    }

    public static Picture TakeReel(ReelBody reel, int width = 512, int height = 512)
    {
        using var model = new ReelModel(reel);
        return Portrait.Take(model.Place(), width, height, Maths.Euler(-14, 0, 0) * Maths.Yaw(128));
    }

    public static Picture TakeLine(LineBody line, int width = 512, int height = 512)
    {
        using var model = new LineSpool(line);
        return Portrait.Take(model.Place(), width, height, Maths.Euler(-18, 0, 0) * Maths.Yaw(38));
    }

    public static Picture TakeFish(FishBody body, int width = 640, int height = 360)
    {
        // Built apart from the models that `FishModels` shares, so disposing it takes nothing from
        // them.
        using var model = new FishModel(body);
        // This pose replaces the one the renderer's constructor made, so the stiffness has to be
        // given again.
        var fish = new SceneObject(body.Name, new FishRenderer(model) { Pose = new FishPose { Beat = .45f, Phase = 1.1f, Stiff = body.Swim.Stiff } });
        // Looking to the right, a little towards the viewer; heads with wings are seen from above.
        return Portrait.Take(fish, width, height, body.Flat ? Maths.Euler(0, 90, -90) : body.Eye.Aside > 0 ? Maths.Euler(-16, 0, 0) * Maths.Yaw(78) : Maths.Yaw(94));
    }
}
