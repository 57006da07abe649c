using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The clock of the outing: what is left of a timed one or for a timed challenge, otherwise how long it has been.</summary>
public sealed class GameTimeDisplayer(LakeController lake) : Text("0:00", 44)
{
    /// <summary>The last seconds, in which the clock blinks and ticks, and the very last ones, in which it ticks louder.</summary>
    const int LastSeconds = 31;
    const int VeryLastSeconds = 6;

    int lastTime = -1;

    /// <summary>The timed challenge whose time the clock shows; null when there is none.</summary>
    public ChallengeData? Challenge
    {
        get;
        set
        {
            field = value;
            Title.Value =
                value != null ? "Challenge\nTime Left"
                : lake.Game.TimedGame ? "Outing\nTime Left"
                : "Time\nElapsed";
        }
    }

    /// <summary>The caption that stands beside the time.</summary>
    public Note Title { get; } = new("", 24);

    protected override void OnUpdate()
    {
        var game = lake.Game;
        var seconds = (int)(
            game.TimedGame ? game.TimeRemaining
            : Challenge != null ? Challenge.TimeLeft(game.TimeElapsed)
            : game.TimeElapsed
        );
        var isEnding = game.TimedGame && seconds < LastSeconds;
        Opacity = isEnding && Maths.PingPong(game.TimeRemaining, .25f) <= .125f ? .3f : 1;
        if (game.TimedGame && seconds < 0)
        {
            // No time counts in the phase that this switches to, so it happens only once.
            if (lake.Input.CurrentPhase is { Enabled: true, Countdown: true })
                lake.Exit.FinishFishing(timeRanOut: true);
            return;
        }
        if (seconds == lastTime)
            return;
        (lastTime, Colour) = (seconds, isEnding ? Face.Red.Colours.Top : Palette.Cream);
        Write(Units.Minutes(seconds, stackalloc char[Units.LongestMinutes]));
        if (isEnding)
            SoundManager.PlaySound(
                seconds < VeryLastSeconds ? SoundEffect.TournamentClockTickingDownFinal : SoundEffect.TournamentClockTickingDown
            );
    }

    /// <summary>Shows at once that the outing has been given more time.</summary>
    public void TimeAdded() => lastTime = (int)lake.Game.TimeRemaining + 1;
}
