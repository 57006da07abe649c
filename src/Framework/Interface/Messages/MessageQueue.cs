using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Ui;

/// <summary>
/// Messages of one urgency, shown one after another. Each tells its callback once how it ended. Any thread may queue:
/// from others than the main one the call takes effect in the next frame.
/// </summary>
public sealed class MessageQueue : IQueueableMessageDisplayer
{
    /// <summary>Sent when the queue gets its first message, and in the frame after it lost its last.</summary>
    public const string HasQueuedMessagesChangedNotification = "MessageQueueHasMessagesChanged";
    public const string WillDisplayMessageNotification = "MessageQueueWillDisplayMessage";
    public const string DidDisplayMessageNotification = "MessageQueueDidDisplayMessage";
    public const string DidDismissMessageNotification = "MessageQueueDidDismissMessage";

    /// <summary>Sent when the queue's messages begin to be shown.</summary>
    public const string StartedNotification = "MessageQueueStarted";
    public const string SuspendedNotification = "MessageQueueSuspended";

    /// <summary>The key of the message in the notifications' user info.</summary>
    public const string MessageKey = "message";

    public readonly record struct MessageResult(IQueueableMessage Message, DialogResult Result, ObjectDictionary? UserInfo);

    public delegate void MessageCallback(MessageResult result);

    /// <summary>A message's place in the queue.</summary>
    public sealed class QueuedMessage(IQueueableMessage message, MessageCallback? callback)
    {
        public IQueueableMessage Message => message;
        public MessageCallback? Callback => callback;
        public bool CallbackDelivered { get; internal set; }
    }

    readonly List<QueuedMessage> messages = [];

    internal MessageQueue(int priority, MessageQueueManager manager) => (Priority, Manager) = (priority, manager);

    public int Priority { get; }
    public MessageQueueManager Manager { get; }

    /// <summary>Whether the message is in the queue.</summary>
    internal bool Queued { get; set; }

    public int NumberOfMessages() => messages.Count;

    public QueuedMessage? GetMessageAt(int index) => index < messages.Count ? messages[index] : null;

    /// <summary>Adds a message at the end.</summary>
    public T QueueMessage<T>(T message, MessageCallback? callback = null)
        where T : IQueueableMessage
    {
        if (IsOnMainThread(() => QueueMessage(message, callback)))
            Insert(messages.Count, message, callback);
        return message;
    }

    /// <summary>Inserts a message. 0 is in front of everything, also of the message that is on the screen.</summary>
    public T InsertMessage<T>(int index, T message, MessageCallback? callback = null)
        where T : IQueueableMessage
    {
        if (IsOnMainThread(() => InsertMessage(index, message, callback)))
            Insert(index, message, callback);
        return message;
    }

    void Insert(int index, IQueueableMessage message, MessageCallback? callback)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)index, (uint)messages.Count, nameof(index));
        message.Queue = this;
        messages.Insert(index, new QueuedMessage(message, callback));
        if (!Queued)
        {
            Queued = true;
            Notify(HasQueuedMessagesChangedNotification);
            Manager.QueueMessageQueue(this);
        }
        Manager.UpdateDisplayedMessage();
    }

    /// <summary>Ends the first message with the same ID.</summary>
    public void Remove(IQueueableMessage message, DialogResult result, ObjectDictionary? userInfo = null)
    {
        if (IsOnMainThread(() => Remove(message, result, userInfo)) && messages.Find(queued => queued.Message.ID == message.ID) is { } slot)
            End(slot, result, userInfo);
    }

    void IQueueableMessageDisplayer.MessageDismissed(IQueueableMessage closedMessage, DialogResult result, ObjectDictionary? userInfo) =>
        Remove(closedMessage, result, userInfo);

    internal void End(QueuedMessage slot, DialogResult result, ObjectDictionary? userInfo = null)
    {
        if (!messages.Remove(slot))
            return;
        if (!slot.CallbackDelivered)
        {
            slot.CallbackDelivered = true;
            try
            {
                slot.Callback?.Invoke(new MessageResult(slot.Message, result, userInfo));
            }
            catch (Exception e)
            {
                // The next message must be shown whatever this callback did.
                World.Report(e, $"The callback of the message \"{slot.Message.ID}\" failed");
            }
        }
        Manager.UpdateDisplayedMessage();
    }

    internal void Notify(string name, IQueueableMessage? message = null) =>
        NotificationCenter.DefaultCenter.PostNotification(
            name,
            this,
            message == null ? null : new ObjectDictionary { [MessageKey] = message }
        );

    static bool IsOnMainThread(Action again)
    {
        if (ThreadingUtil.Instance.IsMainThread)
            return true;
        ThreadingUtil.Instance.RunOnEngineMainThread(again);
        return false;
    }
}
