/*
 * Plays out the loss of a fish. SetFish starts it: each kind of loss does its own part and then
 * calls LoseFish, which ties the line to a sinking object and reports to the lake once that is
 * down. Disabling the phase removes the object.
 */
using Vantor.Engine;
using Vantor.Ui;

/// The line sinks, and after a moment the cast is over.
public abstract class LineLossPhase : GenericPhase
{
    const float SinkTime = 1;

    SceneObject? sinkingLineEnd;

    /// <summary>
    /// Null until the base SetFish has run, so overrides call that before LoseFish.
    /// </summary>
    protected FishFightBehavior Fish { get; private set; } = null!;
    public override bool Countdown => false;

    public virtual void SetFish(FishFightBehavior fish) => Fish = fish;

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.FishingLine.TensionPercent = 0;
        Findicator.Hide();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        sinkingLineEnd?.Destroy();
        sinkingLineEnd = null;
    }

    protected void LoseFish(Action lost)
    {
        Fish.PositionLocked = false;
        Clock.TimeScale = 1;
        // Removes the end left by an earlier call, since the field holds only one and OnDisable
        // could not reach the other.
        sinkingLineEnd?.Destroy();
        sinkingLineEnd = Lake.GameplayContent.Add(new SceneObject("Sinking Line"));
        sinkingLineEnd.Transform.Position = Lake.FishingLine.EndOfLine;
        sinkingLineEnd.AddAction(sinkingLineEnd.Transform.MoveBy(SinkTime, new(0, -1, 0)));
        Lake.FishingLine.AttatchedTo = sinkingLineEnd;
        // The same time as the move, so the loss is reported when the end has sunk its full unit.
        Invoke(lost, SinkTime);
    }
}

/// The line broke. For a great fish there is a second chance: a video, or pearls.
public sealed class LineSnappedPhase : LineLossPhase
{
    public override void SetFish(FishFightBehavior fish)
    {
        base.SetFish(fish);
        ResolveLineSnapped();
    }

    /// <summary>
    /// Treats all fish alike: the sound and the fish's own reaction come at once, FishEscaped only
    /// after the sinking.
    /// </summary>
    void ResolveLineSnapped()
    {
        SoundManager.PlaySound(SoundEffect.LineSnap);
        Fish.LineSnapped();
        LoseFish(() => Lake.FishEscaped());
    }
}

/// The fish had enough of waiting.
public sealed class LineSpitPhase : LineLossPhase
{
    public override void SetFish(FishFightBehavior fish)
    {
        base.SetFish(fish);
        LoseFish(() => Lake.FishSpatLine());
    }
}
