/*
 * Moves a camera carrying a WaterTransitionDetector through heights around a water surface at 0
 * and checks which objects are shown and what is announced. The constructor builds the scene,
 * subscribes Hear and starts at height 5, clear of the transition range. GoTo sets a height and
 * steps the world so the detector can react, while Hear collects the announced directions in told.
 * The order of heights matters, because direction follows from the previous position.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class WaterTransitionTests : CleanTest
{
    readonly SceneObject camera,
        above = new("Above"),
        below = new("Below"),
        tagged = new("Buoy") { Tag = "AboveWater" };
    readonly WaterTransitionDetector detector = new() { TransitionEffectPrefab = WaterTransitionCamera.MakePrefab() };
    readonly List<object?> told = [];

    public WaterTransitionTests()
    {
        detector.SupplementalAboveWater.Add(above);
        detector.SupplementalBelowWater.Add(below);
        foreach (var root in (SceneObject[])[camera = new SceneObject("Camera", detector), above, below, tagged])
            Scenes.Persistent.Add(root);
        NotificationCenter.DefaultCenter.AddObserver(Hear, WaterTransitionDetector.WaterTransitionNotification);
        GoTo(5);
    }

    /// <summary>
    /// Stores true for a dive and false for surfacing, so told checks count and direction together.
    /// </summary>
    void Hear(Notification notification) => told.Add(notification.UserInfo![WaterTransitionDetector.MovingBelowWaterKey]);

    void GoTo(float height)
    {
        camera.Transform.Position = new(0, height, 0);
        World.Step();
    }

    [Fact]
    public void ADiveShowsTheOtherSideAndIsToldOnce()
    {
        Assert.True(above.Active && !below.Active);
        GoTo(2.9f);
        var overlay = detector.ActiveTransition!;
        Assert.True(overlay.Bubbles.Object.Active);
        // Just above 0 the upper side must still show; the swap comes at 0 itself.
        GoTo(.01f);
        Assert.True(above.Active);
        Assert.Equal(0, overlay.TransitionBase.Transform.Position.Y, .1f);
        GoTo(0);
        Assert.True(!above.Active && !tagged.Active && below.Active);
        GoTo(-3);
        Assert.True(overlay.IsDestroyed && !detector.IsAboveWater);
        Assert.Equal([true], told);
    }

    [Fact]
    public void DropsRunAfterSurfacing()
    {
        // Jumping from 5 to -5 in one step skips the range, so nothing is announced.
        GoTo(-5);
        Assert.Empty(told);
        GoTo(-1);
        var overlay = detector.ActiveTransition!;
        Assert.False(overlay.Bubbles.Object.Active || overlay.Droplets.Object.Active);
        GoTo(1);
        Assert.True(above.Active && tagged.Active);
        Assert.True(overlay.Droplets is { Object.Active: true, Speed: 0 });
        GoTo(3);
        Assert.Equal(1, overlay.Droplets.Speed);
        // At 3 the base is gone, but the overlay outlives it until the droplets have run.
        Assert.True(overlay.TransitionBase.IsDestroyed && !overlay.IsDestroyed);
        World.Step(70);
        Assert.True(overlay.IsDestroyed);
        Assert.Equal([false], told);
    }

    [Fact]
    public void TheSecondCrossingReplacesTheFirst()
    {
        GoTo(2);
        var first = detector.ActiveTransition;
        // Reaching 3 ends the first transition, so returning to 2 starts another dive.
        GoTo(3);
        GoTo(2);
        Assert.NotSame(first, detector.ActiveTransition);
        Assert.Equal([true, true], told);
    }

    [Fact]
    public void UnderWaterThingsAreShownOnceInSilence()
    {
        detector.PreloadUnderWater();
        Assert.Equal(1, SoundManager.MutedCount);
        Assert.True(below.Active);
        World.Step(3);
        Assert.True(above.Active && !below.Active);
        Assert.Equal(0, SoundManager.MutedCount);
    }
}
