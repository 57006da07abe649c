namespace Vantor.Ui;

/// <summary>Queues alerts and questions in one call. Either text may be missing.</summary>
public static class DialogMessageQueueExtensions
{
    /// <summary>Queues a message with one button.</summary>
    public static DialogMessage QueueAlert(
        this MessageQueue queue,
        string? message,
        string? title,
        MessageQueue.MessageCallback? callback = null,
        string ok = "OK",
        string? messageID = null
    ) => queue.QueueMessage(new DialogMessage(message, title, ok, messageID: messageID), callback);

    /// <summary>Queues a question with two buttons.</summary>
    public static DialogMessage QueueMessage(
        this MessageQueue queue,
        string? message,
        string? title,
        MessageQueue.MessageCallback? callback,
        string yes,
        string no,
        string? messageID = null
    ) => queue.QueueMessage(new DialogMessage(message, title, yes, no, messageID: messageID), callback);
}
