using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>How the offer of a rewarded video ended. Only `Completed` has earned the reward.</summary>
public enum IncentivizedAdResult
{
    Canceled,
    ContentUnavailable,
    NotCompleted,
    Completed,
    NoMoreAvailable,
}

/// <summary>Supplies the message that is shown while a video loads.</summary>
public interface IWaitMessageHandler
{
    IQueueableMessage CreateWaitMessage();

    /// <summary>Hides the message without an animation, since the video is opening over it.</summary>
    void HideWaitMessageWithExtremePrejudice(IQueueableMessage message);
}

/// <summary>
/// One offer of a rewarded video. Every `LoadVideo` ends in exactly one result, on the main thread and in a later frame.
/// The ad point's name only labels logs and analytics.
/// </summary>
public class IncentivizedVideoLoader
{
    /// <summary>The ad point that waits for its video without a message.</summary>
    const string SilentAdPoint = "offerwall";
    const float WaitMessageDelay = .1f;

    /// <summary>The attempt that the shared video plays for, so that one video never pays two callers.</summary>
    static IncentivizedVideoLoader? served;

    readonly string adPointName;
    readonly Action<IncentivizedAdResult> callback;
    readonly AdTimer waitDisplay = new();
    IQueueableMessage? waitMessage;
    bool opened,
        rewarded;

    static IncentivizedVideoLoader() =>
        FreshStart.Add(static () =>
        {
            served = null;
            OnVideoLoad = null;
            WillHandleResult = null;
            DidHandleResult = null;
            WaitMessageFactory = null;
        });

    /// <summary>An offer whose caller handles every result itself.</summary>
    public IncentivizedVideoLoader(string adPointName, Action<IncentivizedAdResult> callback) =>
        (this.adPointName, this.callback) = (adPointName, callback);

    /// <summary>
    /// An offer whose caller is told whether the reward is due. When there is no video, the player is asked first what to do.
    /// </summary>
    public IncentivizedVideoLoader(string adPointName, Action<bool> resultCallback) =>
        (this.adPointName, callback, ResultCallback) = (adPointName, DefaultCallbackHandler, resultCallback);

    /// <summary>An offer whose caller is told of success only.</summary>
    public IncentivizedVideoLoader(string adPointName, Action successCallback)
        : this(
            adPointName,
            (bool succeeded) =>
            {
                if (succeeded)
                    successCallback();
            }
        ) { }

    public static event Action? OnVideoLoad;
    public static event Action<IncentivizedAdResult>? WillHandleResult;
    public static event Action<IncentivizedAdResult>? DidHandleResult;

    public static IWaitMessageHandler? WaitMessageFactory { get; set; }

    /// <summary>Tells the player why it is of no use to try again now; null otherwise.</summary>
    public static string? PauseText =>
        (int)Math.Ceiling(AdDoors.Network?.RewardedVideoPause.TotalMinutes ?? 0) switch
        {
            <= 0 => null,
            1 => "You have seen all videos for now. There will be more in a minute.",
            var minutes => $"You have seen all videos for now. There will be more in {minutes} minutes.",
        };

    /// <summary>Whether an attempt is under way, from `LoadVideo` until the result is delivered.</summary>
    public bool Loading { get; private set; }
    public IncentivizedAdResult Result { get; private set; }
    public bool ShowedVideo => Result is IncentivizedAdResult.NotCompleted or IncentivizedAdResult.Completed;

    protected Action<bool>? ResultCallback { get; }
    protected bool CallbackDelivered { get; private set; }

    static MessageQueue WaitQueue => MessageQueueManager.Instance.SystemMessages;

    /// <summary>
    /// Loads a video and shows it. Does nothing while this attempt is under way; while another one is, it ends as `Canceled`.
    /// </summary>
    public void LoadVideo()
    {
        if (Loading)
            return;
        Loading = true;
        opened = false;
        rewarded = false;
        CallbackDelivered = false;
        OnVideoLoad?.Invoke();
        if (served != null || AdMobVideoLoader.Instance is not { } loader)
        {
            Finish(served != null ? IncentivizedAdResult.Canceled : IncentivizedAdResult.ContentUnavailable);
            return;
        }
        Connect(loader.Video);
        loader.ShowAd(adPointName);
        if (adPointName == SilentAdPoint)
            return;
        var message = GetWaitMessage();
        waitDisplay.Start(WaitMessageDelay, () => WaitQueue.QueueMessage(waitMessage = message, WaitAnswered));
    }

    public void CancelLoad()
    {
        if (served != this)
            return;
        AdMobVideoLoader.Instance!.CancelShowAd();
        Finish(IncentivizedAdResult.Canceled);
    }

    protected virtual IQueueableMessage GetWaitMessage() =>
        WaitMessageFactory?.CreateWaitMessage() ?? new DialogMessage("Please wait...", "Loading Video", yes: null);

    void WaitAnswered(MessageQueue.MessageResult answer)
    {
        waitMessage = null;
        if (answer.Result != DialogResult.Dismissed)
            CancelLoad();
    }

    void HideWaitMessage()
    {
        waitDisplay.Stop();
        if (waitMessage != null)
            WaitQueue.Remove(waitMessage, DialogResult.Dismissed);
    }

    void Connect(IFullScreenAd video)
    {
        DebugLog("Register for events");
        served = this;
        video.FailedToLoad += Failed;
        video.Opening += Opened;
        video.Rewarded += Rewarded;
        video.Closed += Closed;
    }

    void Disconnect(IFullScreenAd video)
    {
        DebugLog("Unregister for events");
        served = null;
        video.FailedToLoad -= Failed;
        video.Opening -= Opened;
        video.Rewarded -= Rewarded;
        video.Closed -= Closed;
    }

    void Opened()
    {
        opened = true;
        if (waitMessage != null)
            WaitMessageFactory?.HideWaitMessageWithExtremePrejudice(waitMessage);
        HideWaitMessage();
    }

    // Before the opening these belong to somebody else's show, and a failure after it to the next load.

    void Failed(string message)
    {
        DebugLog("Ad Failed To Load");
        if (!opened)
            Finish(IncentivizedAdResult.ContentUnavailable);
    }

    void Rewarded(AdReward? reward)
    {
        DebugLog("Ad Rewarded");
        rewarded = opened;
    }

    void Closed()
    {
        DebugLog("Ad Closed");
        if (opened)
            Finish(rewarded ? IncentivizedAdResult.Completed : IncentivizedAdResult.NotCompleted);
    }

    void Finish(IncentivizedAdResult result)
    {
        if (CallbackDelivered)
        {
            DebugLog("Skipping callback delivery (callback already delivered.)");
            return;
        }
        if (served == this)
            Disconnect(AdMobVideoLoader.Instance!.Video);
        (CallbackDelivered, Result) = (true, result);
        DebugLog("Delivering callback");
        ThreadingUtil.Instance.RunLater(() =>
        {
            // The message is hidden first, since the callback may try again.
            HideWaitMessage();
            Loading = false;
            WillHandleResult?.Invoke(result);
            callback(result);
            DidHandleResult?.Invoke(result);
        });
    }

    /// <summary>Handles a result for the two simpler kinds of offers.</summary>
    protected virtual void DefaultCallbackHandler(IncentivizedAdResult result)
    {
        DebugLog($"Ad finished for: {adPointName} with result: {result}");
        if (result == IncentivizedAdResult.ContentUnavailable)
            PerformDefaultContentUnavailableAction();
        else
            ResultCallback?.Invoke(result == IncentivizedAdResult.Completed);
    }

    public void PerformDefaultContentUnavailableAction() =>
        MessageQueueManager.Instance.GameMessages.InsertMessage(0, ExplainUnavailable(), RetryOrGiveUp);

    /// <summary>The message that there is no video. "Yes" tries again; when that is of no use, there is only one button.</summary>
    public static DialogMessage ExplainUnavailable() =>
        PauseText is { } pause
            ? new($"Sorry, no videos could be found to play. {pause}", "Content Unavailable", yes: null, no: "OK")
            : new("Sorry, no videos could be found to play. Please try again.", "Content Unavailable", "Retry", "Cancel");

    /// <summary>Handles the answer to that message; "Yes" tries again.</summary>
    protected void RetryOrGiveUp(MessageQueue.MessageResult answer)
    {
        if (answer.Result == DialogResult.Yes)
            LoadVideo();
        else
            ResultCallback?.Invoke(false);
    }

    void DebugLog(string message) => Log.TagD(nameof(IncentivizedVideoLoader), "{0}; Ad Point Name: {1}", message, adPointName);
}
