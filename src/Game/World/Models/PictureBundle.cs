/*
 * Turns ids of fish and tackle into scene objects that carry an icon. `Load` goes through
 * `GetSprite`, which remembers sprites for the run, to `ReadOrTake`, which reads a PNG from the
 * cache folder or renders the model and stores the result. `LoadAsync` queues ids without a
 * sprite, and the `Taker` component answers one in each update through that same `Load`. `Find`
 * decides which ids are known and how each is rendered.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Util;
using Picture = Vantor.Engine.Graphics.Picture;

/// Pictures of fish and tackle for lists and cards, by the ids of the models. Each is taken once and kept in the cache folder.
sealed class PictureBundle() : AssetBundle("pictures")
{
    readonly Dictionary<string, Sprite> taken = [];
    /// <summary>
    /// An id may wait here twice: the second answer then finds its sprite in `taken`.
    /// </summary>
    readonly Queue<(string Id, TaskCompletionSource<object?> Answer)> wanted = [];
    Taker? taker;
    string? folder;

    public override bool Contains(string assetName) => Find(assetName) != null;

    public override object? Load(string assetName, Type type) =>
        Gpu.IsReady && type.IsAssignableFrom(typeof(SceneObject)) ? new SceneObject(assetName, new ItemResources { Icon = GetSprite(assetName) }) : null;

    /// One a frame, so that a shelf full of them does not stop the game.
    public override AssetRequest LoadAsync(string assetName, Type type)
    {
        if (taken.ContainsKey(assetName) || !Gpu.IsReady)
            return base.LoadAsync(assetName, type);
        var answer = new TaskCompletionSource<object?>();
        wanted.Enqueue((assetName, answer));
        if (!taker.Exists())
            taker = Scenes.Persistent.Add(new SceneObject("Pictures")).Add(new Taker(this));
        return new AssetRequest(answer.Task);
    }

    Sprite GetSprite(string id) => taken.TryGetValue(id, out var known) ? known : taken[id] = Sprite.Of(id, ReadOrTake(id));

    Picture ReadOrTake(string id)
    {
        folder ??= PrepareFolder();
        var file = Path.Combine(folder, id + ".png");
        if (File.Exists(file))
            return Picture.FromPng(File.ReadAllBytes(file));
        // The id must be one that `Contains` accepts, since `Find` returns null for others and the
        // call would throw.
        var picture = Find(id)!();
        try
        {
            SafeFile.Write(file, picture.ToPng());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The picture is still returned, so a failed write costs only another rendering in a
            // later run.
            EngineLog.Write(LogLevel.Warning, $"A picture could not be kept: {e.Message}");
        }
        return picture;
    }

    /// Models change with the program and with their records; their old pictures go.
    static string PrepareFolder()
    {
        var records = new[] { "fish", "gear" }.SelectMany(static part => Directory.GetFiles(ContentFolder.File(part), "*.json", SearchOption.AllDirectories));
        // A new build or a later write time among the records gives another folder name, so old
        // pictures are not found again. At least one record must exist, as `Max` throws on none.
        var state = $"{typeof(PictureBundle).Module.ModuleVersionId:N}-{records.Max(File.GetLastWriteTimeUtc).Ticks:x}";
        var all = Path.Combine(DataFolder.Temporary, "pictures");
        var folder = Path.Combine(all, state);
        try
        {
            // A missing folder for this state means that whatever lies beside it is out of date.
            // Deleting has to come before creating, because the new folder lies inside the deleted
            // one.
            if (!Directory.Exists(folder) && Directory.Exists(all))
                Directory.Delete(all, recursive: true);
            Directory.CreateDirectory(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"Pictures will not be kept: {e.Message}");
        }
        return folder;
    }

    /// <summary>
    /// Returns a function, so that `Contains` can ask without rendering anything.
    /// </summary>
    static Func<Picture>? Find(string id)
    {
        if (FishBodies.All.TryGetValue(id, out var fish))
            return () => ModelPictures.TakeFish(fish, 480, 270);
        if (GearRecords.Lures.TryGetValue(id, out var lure))
            return () => ModelPictures.TakeLure(lure, 400, 300);
        if (GearRecords.Rods.TryGetValue(id, out var rod))
            return () => ModelPictures.TakeRod(rod, 320, 320);
        if (GearRecords.Reels.TryGetValue(id, out var reel))
            return () => ModelPictures.TakeReel(reel, 320, 320);
        if (GearRecords.Lines.TryGetValue(id, out var line))
            return () => ModelPictures.TakeLine(line, 320, 320);
        return null;
    }

    sealed class Taker(PictureBundle bundle) : Component
    {
        protected override void OnUpdate()
        {
            if (!bundle.wanted.TryDequeue(out var next))
                return;
            try
            {
                next.Answer.SetResult(bundle.Load(next.Id, typeof(SceneObject)));
            }
            catch (Exception e)
            {
                // The error goes to whoever waits for this id, and the queue moves on with the
                // next update.
                next.Answer.SetException(e);
            }
        }
    }
}
