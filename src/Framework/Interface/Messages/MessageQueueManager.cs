using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Ui;

/// <summary>
/// Shows one message at a time: the first of the most urgent queue that has any. One that a more urgent message covers
/// gets no answer meanwhile; it comes back afterwards.
/// </summary>
public sealed class MessageQueueManager
{
    public const int GameMessagePriority = 0;
    public const int SystemMessagePriority = 100;

    static MessageQueueManager? instance;

    /// <summary>The queues that have messages, the most urgent first.</summary>
    readonly List<MessageQueue> activeMessageQueues = [];
    SceneObject? dialogRoot;
    bool updating,
        needsAnotherUpdate;

    static MessageQueueManager() => FreshStart.Add(() => instance = null);

    MessageQueueManager()
    {
        GameMessages = new MessageQueue(GameMessagePriority, this);
        LowPriorityGameMessages = new MessageQueue(-1, this);
        SystemMessages = new MessageQueue(SystemMessagePriority, this);
    }

    public static MessageQueueManager Instance => instance ??= new();

    public MessageQueue GameMessages { get; }

    /// <summary>The queue for notices that wait for everything else.</summary>
    public MessageQueue LowPriorityGameMessages { get; }

    /// <summary>The queue for what cannot wait, such as a damaged save.</summary>
    public MessageQueue SystemMessages { get; }

    /// <summary>The message that was chosen for the screen. Without a dialog root it is not shown yet.</summary>
    public MessageQueue.QueuedMessage? CurrentMessage { get; private set; }

    /// <summary>The queue that the current message came from: while there is one, the game behind it holds still.</summary>
    public MessageQueue? ActiveQueue => QueueOf(CurrentMessage);

    /// <summary>The object under which dialogs appear; see the component `DialogRoot`.</summary>
    public SceneObject? DialogRoot
    {
        get => dialogRoot.OrNull();
        set
        {
            value = value.OrNull();
            var old = DialogRoot;
            if (value == old)
                return;
            if (old != null)
                Hide(CurrentMessage);
            dialogRoot = value;
            if (CurrentMessage is not { } current)
                return;
            if (value != null)
            {
                Show(current);
                if (CurrentMessage != current)
                    return;
                QueueOf(current)?.Notify(MessageQueue.DidDisplayMessageNotification, current.Message);
            }
            if (value == null || old == null)
                ActiveQueue?.Notify(value == null ? MessageQueue.SuspendedNotification : MessageQueue.StartedNotification);
        }
    }

    static MessageQueue? QueueOf(MessageQueue.QueuedMessage? slot) => slot?.Message.Queue as MessageQueue;

    internal void QueueMessageQueue(MessageQueue queue)
    {
        var place = activeMessageQueues.FindIndex(other => other.Priority < queue.Priority);
        activeMessageQueues.Insert(place < 0 ? activeMessageQueues.Count : place, queue);
        UpdateDisplayedMessage();
    }

    MessageQueue.QueuedMessage? GetNextMessage()
    {
        while (activeMessageQueues is [var first, ..])
        {
            if (first.GetMessageAt(0) is { } next)
                return next;
            activeMessageQueues.RemoveAt(0);
            first.Queued = false;
            ThreadingUtil.Instance.RunLater(() =>
            {
                if (first.NumberOfMessages() == 0)
                    first.Notify(MessageQueue.HasQueuedMessagesChangedNotification);
            });
        }
        return null;
    }

    /// <summary>
    /// Shows the message that is due now. What is queued or ended from inside `Show`, `Hide`, a callback or an observer is
    /// handled by the update that is running.
    /// </summary>
    internal void UpdateDisplayedMessage()
    {
        needsAnotherUpdate = true;
        if (updating)
            return;
        updating = true;
        try
        {
            while (needsAnotherUpdate)
            {
                needsAnotherUpdate = false;
                DisplayNext();
            }
        }
        finally
        {
            updating = false;
        }
    }

    void DisplayNext()
    {
        var next = GetNextMessage();
        if (next == CurrentMessage)
            return;
        var oldQueue = ActiveQueue;
        if (CurrentMessage is { } old)
        {
            Hide(old);
            oldQueue?.Notify(MessageQueue.DidDismissMessageNotification, old.Message);
        }
        var newQueue = Announce(ref next);
        CurrentMessage = next;
        if (DialogRoot == null)
            return;
        if (oldQueue != newQueue)
        {
            oldQueue?.Notify(MessageQueue.SuspendedNotification);
            newQueue?.Notify(MessageQueue.StartedNotification);
        }
        if (next == null || DialogRoot == null)
            return;
        Show(next);
        newQueue?.Notify(MessageQueue.DidDisplayMessageNotification, next.Message);
    }

    /// <summary>Announces the next message. Observers may put another one in front; only the last one announced is displayed.</summary>
    MessageQueue? Announce(ref MessageQueue.QueuedMessage? next)
    {
        while (true)
        {
            var queue = QueueOf(next);
            queue?.Notify(MessageQueue.WillDisplayMessageNotification, next!.Message);
            var last = next;
            next = GetNextMessage();
            if (next == last)
                return queue;
        }
    }

    /// <summary>Shows a message. One that throws is ended, or it would block all others for ever.</summary>
    static void Show(MessageQueue.QueuedMessage slot)
    {
        try
        {
            slot.Message.Show();
        }
        catch (Exception e)
        {
            World.Report(e, $"The message \"{slot.Message.ID}\" could not be shown");
            QueueOf(slot)?.End(slot, DialogResult.Destroyed);
        }
    }

    static void Hide(MessageQueue.QueuedMessage? slot)
    {
        try
        {
            slot?.Message.Hide();
        }
        catch (Exception e)
        {
            World.Report(e, $"The message \"{slot?.Message.ID}\" could not be hidden");
        }
    }
}

/// <summary>While it is enabled, messages appear under its object.</summary>
public sealed class DialogRoot : Component
{
    protected override void OnEnable() => MessageQueueManager.Instance.DialogRoot = Object;

    protected override void OnDisable()
    {
        if (MessageQueueManager.Instance.DialogRoot == Object)
            MessageQueueManager.Instance.DialogRoot = null;
    }
}
