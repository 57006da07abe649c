using Vantor.Engine;

namespace Vantor.Ui;

/// <summary>Plays an action again and again; a count below 0 is endless.</summary>
public class RepeatAction(IAction loop, int loopCount) : IAction
{
    public IAction Loop { get; } = loop;
    public int LoopCount { get; } = loopCount;

    /// <summary>How many rounds are complete.</summary>
    public int LoopIdx { get; private set; }
    public float PreviousTime { get; private set; }
    public bool Done { get; private set; } = loopCount == 0;

    public float Duration =>
        LoopCount < 0 || Loop.Duration == 0 ? float.PositiveInfinity : PreviousTime + Loop.Duration * (LoopCount - LoopIdx);

    /// <summary>The seconds that have passed. An action without a length takes one frame a round.</summary>
    public float Elapsed => Loop.Duration > 0 ? PreviousTime + Loop.Elapsed : LoopIdx / (float)Math.Max(1, App.TargetFrameRate);

    /// <summary>Begins the next round. False when there is none.</summary>
    protected virtual bool ResetLoop()
    {
        Loop.Rewind();
        return true;
    }

    public bool Update(float dt)
    {
        if (Done)
            return true;
        var (duration, left) = (Loop.Duration, Loop.Duration - Loop.Elapsed);
        Loop.Update(dt);
        if (duration == 0)
            return !BeginNextRound();
        while (left < dt)
        {
            PreviousTime += duration;
            if (!BeginNextRound())
                return true;
            dt -= left;
            Loop.Update(dt);
            left = duration;
        }
        return false;
    }

    bool BeginNextRound()
    {
        LoopIdx++;
        Done = (LoopCount >= 0 && LoopIdx >= LoopCount) || !ResetLoop();
        return !Done;
    }

    /// <summary>Finishes all rounds that are left, or only the present one of an endless repeat.</summary>
    public void Finish()
    {
        while (!Done)
        {
            Loop.Finish();
            LoopIdx++;
            if (LoopIdx >= LoopCount)
                Done = true;
            else
                Loop.Rewind();
        }
    }

    public void Rewind()
    {
        Loop.Rewind();
        (LoopIdx, PreviousTime, Done) = (0, 0, LoopCount == 0);
    }
}

/// <summary>Begins another round only while the condition holds; the first always plays.</summary>
public sealed class ConditionalRepeatAction(IAction loop, Func<bool> condition) : RepeatAction(loop, -1)
{
    protected override bool ResetLoop() => condition() && base.ResetLoop();
}

public static class RepeatActionAdditions
{
    public static RepeatAction RepeatForever(this IAction action) => new(action, -1);

    public static RepeatAction Repeat(this IAction action, int count) => new(action, count);

    public static RepeatAction RepeatWhile(this IAction action, Func<bool> condition) => new ConditionalRepeatAction(action, condition);
}
