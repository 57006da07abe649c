using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Watches on which side of the water the camera is, and shows what belongs there. On its way through a band around
/// the surface it brings up the waterline.
/// </summary>
[LateOrder(LateStep.Surroundings)]
public sealed class WaterTransitionDetector : Component
{
    public const string WaterTransitionNotification = "WaterTransition";
    public const string MovingBelowWaterKey = "below";

    /// <summary>How high the band reaches above the surface, in metres.</summary>
    public float TransitionTopHeight { get; set; } = 3;
    public float TransitionBottomHeight { get; set; } = -3;

    public (float Top, float Bottom) Band
    {
        get => (TransitionTopHeight, TransitionBottomHeight);
        set => (TransitionTopHeight, TransitionBottomHeight) = value;
    }

    /// <summary>Whether the camera is inside the band and the crossing has begun.</summary>
    public bool TransitioningWaterPlanes { get; private set; }

    /// <summary>Whether the camera is above the water, or, inside the band, came from above.</summary>
    public bool IsAboveWater { get; private set; }

    /// <summary>Whether the things above the water are shown, not those below it.</summary>
    public bool CenterAboveWater { get; private set; }

    public DepthOfField? DepthOfField { get; init; }
    public List<SceneObject> SupplementalAboveWater { get; } = [];
    public List<SceneObject> SupplementalBelowWater { get; } = [];

    /// <summary>The template that is copied for each crossing; it holds a `WaterTransitionCamera`.</summary>
    public required SceneObject TransitionEffectPrefab { get; init; }
    public WaterTransitionCamera? ActiveTransition { get; private set; }

    /// <summary>
    /// The objects above and below the water, collected at the beginning, because inactive ones could not be found later.
    /// </summary>
    (SceneObject Thing, bool Below)[]? tagged;

    public void SetSideOfWater(bool under)
    {
        foreach (var (thing, below) in tagged ??= [.. Tagged("AboveWater", false), .. Tagged("UnderWater", true)])
            if (thing.Exists())
                thing.Active = under == below;
        foreach (var thing in SupplementalAboveWater)
            thing.Active = !under;
        foreach (var thing in SupplementalBelowWater)
            thing.Active = under;
        var wanted = GameplayConfigurationConstants.Instance;
        SetEffectEnabled<Blur>(under && wanted.ShowBlur);
        SetEffectEnabled<DepthOfField>(under && wanted.ShowDOF);
        SetEffectEnabled<VignetteAndChromaticAberration>(under && wanted.ShowVignette);
        SetEffectEnabled<Twirl>(under && wanted.ShowTwirlAndVortex);
        SetEffectEnabled<Vortex>(under && wanted.ShowTwirlAndVortex);
    }

    static IEnumerable<(SceneObject, bool)> Tagged(string tag, bool below) =>
        Scenes
            .Loaded.Prepend(Scenes.Persistent)
            .SelectMany(scene => scene.Roots)
            .SelectMany(root => ActiveBelow(root))
            .Where(thing => thing.Tag == tag)
            .Select(thing => (thing, below));

    static IEnumerable<SceneObject> ActiveBelow(SceneObject top) => top.Active ? top.Children.SelectMany(ActiveBelow).Prepend(top) : [];

    public void SetEffectEnabled<T>(bool enabled)
        where T : UnderwaterEffect
    {
        if (Get<T>() is { } effect)
            effect.Enabled = enabled;
    }

    protected override void OnStart()
    {
        IsAboveWater = true;
        SetSideOfWater(false);
    }

    protected override void OnLateUpdate()
    {
        var height = Transform.Position.Y;
        if (height > 0 != CenterAboveWater)
        {
            CenterAboveWater = height > 0;
            SetSideOfWater(!CenterAboveWater);
        }
        if (height >= TransitionTopHeight || height <= TransitionBottomHeight)
        {
            IsAboveWater = height >= TransitionTopHeight;
            ActiveTransition.OrNull()?.Finish();
            ActiveTransition = null;
            TransitioningWaterPlanes = false;
            return;
        }
        if (!TransitioningWaterPlanes)
        {
            TransitioningWaterPlanes = true;
            if (IsAboveWater)
                TransitionDown();
            else
                TransitionUp();
        }
        ActiveTransition.OrNull()?.SetTransitionPosition((TransitionTopHeight - height) / (TransitionTopHeight - TransitionBottomHeight));
    }

    public void TransitionDown()
    {
        MakeTransition().GoDown();
        Tell(below: true);
    }

    public void TransitionUp()
    {
        MakeTransition().GoUp();
        Tell(below: false);
    }

    WaterTransitionCamera MakeTransition()
    {
        ActiveTransition.OrNull()?.Object.Destroy();
        var overlay = TransitionEffectPrefab.Clone();
        Object.Scene!.Add(overlay);
        return ActiveTransition = overlay.Require<WaterTransitionCamera>();
    }

    void Tell(bool below) =>
        NotificationCenter.DefaultCenter.PostNotification(WaterTransitionNotification, this, new() { [MovingBelowWaterKey] = below });

    /// <summary>Shows what is under water for two silent frames, so that the first dive does not stumble.</summary>
    public void PreloadUnderWater() => StartRoutine(ShowUnderWater());

    IEnumerator ShowUnderWater()
    {
        SoundManager.Mute();
        try
        {
            while (!IsAboveWater)
                yield return null;
            CenterAboveWater = true;
            SetSideOfWater(true);
            yield return null;
            yield return null;
            IsAboveWater = true;
            SetSideOfWater(false);
            // The next late update applies the side once more.
            CenterAboveWater = false;
        }
        finally
        {
            SoundManager.Unmute();
        }
    }
}
