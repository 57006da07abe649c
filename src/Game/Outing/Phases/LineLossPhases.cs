/*
 * Ends a cast whose fish is lost, either because the line snapped or because the lure was spat
 * out. Both phases finish in LoseFish, which ties the line to a sinking object and reports the
 * loss a moment later. A snapped line may first offer a video, and then pearls if the video fails;
 * success leads back to FightingPhase, refusal to ResolveLineSnapped. SetFish must be called
 * before a phase is enabled, because OnEnable already uses the fish.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;

namespace Halvik;

/// <summary>A phase in which a lost line sinks, until after a moment the cast is over.</summary>
public abstract class LineLossPhase : GenericPhase
{
    /// <summary>
    /// Seconds, both for the sinking and for the wait before the loss is reported, so the two end
    /// together.
    /// </summary>
    const float SinkTime = 1;

    SceneObject? sinkingLineEnd;

    protected FishFightBehavior Fish { get; private set; } = null!;
    public override bool Countdown => false;

    public void SetFish(FishFightBehavior fish) => Fish = fish;

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.FishingLine.TensionPercent = 0;
        Findicator.Hide();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The object lives only as long as the phase.
        sinkingLineEnd?.Destroy();
        sinkingLineEnd = null;
    }

    protected void LoseFish(Action lost)
    {
        // Undoes the lock that LineSnappedPhase sets while it asks the player.
        Fish.PositionLocked = false;
        Clock.TimeScale = 1;
        sinkingLineEnd?.Destroy();
        sinkingLineEnd = Lake.GameplayContent.Add(new SceneObject("Sinking Line"));
        // Read before the line is tied to the new object, so that the sinking starts where the
        // line ended.
        sinkingLineEnd.Transform.Position = Lake.FishingLine.EndOfLine;
        sinkingLineEnd.AddAction(sinkingLineEnd.Transform.MoveBy(SinkTime, new(0, -1, 0)));
        Lake.FishingLine.AttatchedTo = sinkingLineEnd;
        Invoke(lost, SinkTime);
    }
}

/// <summary>
/// The phase after the line has snapped. For a great fish the player can buy a second chance with a video or with pearls.
/// </summary>
public sealed class LineSnappedPhase : LineLossPhase
{
    const string AdPoint = "mulliganCatch",
        Source = "monsterMulligan";
    const int DefaultChances = 3,
        MulliganDefaultCost = 5;

    /// <summary>
    /// Goes into both the message and the report of the loss, so it has to be set before the phase
    /// is enabled.
    /// </summary>
    public LineTrouble Trouble { get; set; }

    /// <summary>How many second chances the player has used since the cast.</summary>
    public int MulliganCount { get; private set; }

    static int Cost => (int)VeveduZoz.Instance.GetValue("FishFight.MulliganCost", null, MulliganDefaultCost);

    public override void LureCreated(LureBehavior lure)
    {
        base.LureCreated(lure);
        MulliganCount = 0;
    }

    /// <summary>
    /// Only fish above Large get chances. With 3 allowed and 2 used, 1 is left; the Max keeps it at
    /// 0 if the configured number is below those used.
    /// </summary>
    public int MulligansAvailable =>
        Fish.FishEntry.Size.FishLevel > FishSize.Level.Large
            ? Math.Max(0, VeveduZoz.Instance.GetIntValue("MulligansAllowed", null, DefaultChances) - MulliganCount)
            : 0;

    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    protected override void OnEnable()
    {
        base.OnEnable();
        // Binds the number left only if it is positive; at 0 the loss follows without a question.
        if (MulligansAvailable is not (> 0 and var left))
        {
            ResolveLineSnapped();
            return;
        }
        // Holds the fish while the messages are open. ResumeFishing and LoseFish both release it,
        // so each way out has to end in one of them.
        Fish.PositionLocked = true;
        var size = Fish.FishEntry.Size.FishLevel.ToString().ToLowerInvariant();
        Messages.QueueMessage(
            $"That {size} fish is about to get away! Watch a video for a second chance! (Number of retries left for this fish: {left})\n\n"
                + LakeLosses.Explain(Trouble),
            "Line Snapped!",
            answer => Continue(answer, () => new AppIncentivizedVideoLoader(AdPoint, VideoEnded).LoadVideo()),
            "Yes",
            "No"
        );
    }

    void VideoEnded(IncentivizedAdResult result)
    {
        if (result == IncentivizedAdResult.Completed)
        {
            ResumeFishing();
            return;
        }
        // Read once, so that the price in the message is the one charged, even if the setting
        // changes meanwhile.
        var cost = Cost;
        var reason = result == IncentivizedAdResult.ContentUnavailable ? "We couldn't find an ad" : "The video did not play to its end";
        Messages.QueueMessage(
            $"{reason}, but you can still pay {cost}<icon=pearls> to try again.\n\n You have: {Lake.SaveGame.Currency.Premium.Balance}<icon=pearls>.",
            "A Golden Opportunity",
            answer => Continue(answer, () => TrySpendForMulligan(cost)),
            "Yes",
            "No"
        );
    }

    void Continue(MessageQueue.MessageResult answer, Action accepted)
    {
        // Any answer but Yes counts as a refusal and loses the fish.
        if (answer.Result == DialogResult.Yes)
            accepted();
        else
            ResolveLineSnapped();
    }

    void TrySpendForMulligan(int cost)
    {
        if (Lake.SaveGame.Currency.Premium.Spend(cost, Source))
        {
            ResumeFishing();
            return;
        }
        // The alert is only queued; the loss goes ahead without waiting for it to be closed.
        Messages.QueueAlert("Sorry! Insufficient funds.", "Alert");
        ResolveLineSnapped();
    }

    /// <summary>Continues the fight where it was, once the player is ready.</summary>
    void ResumeFishing()
    {
        Fish.PositionLocked = false;
        // Counted only when the fight really goes on, whether by video or pearls, so a failed
        // attempt uses up no chance.
        MulliganCount++;
        SwitchToPhase<FightingPhase>();
        // Comes after the switch, so that it is the fight that gets paused.
        Get<PausedPhase>()!.Pause();
    }

    void ResolveLineSnapped()
    {
        SoundManager.PlaySound(SoundEffect.LineSnap);
        Fish.LineSnapped();
        LoseFish(() => Lake.Losses.FishEscaped(Fish.FishEntry, Trouble));
    }
}

/// <summary>The phase after a fish has spat out the lure because the player was idle.</summary>
public sealed class LineSpitPhase : LineLossPhase
{
    protected override void OnEnable()
    {
        base.OnEnable();
        // The lure is taken back before the line is tied to its sinking end; without a body there
        // is nothing to take it from.
        if (Fish.Swimming.Body is { } body)
            HeldLure.TakeFrom(body);
        LoseFish(() => Lake.Losses.FishSpatLine());
    }
}
