using Vantor.Util;

namespace Vantor.Ui;

/// <summary>How the player, or something else, ended a message.</summary>
public enum DialogResult
{
    Yes,
    No,
    Cancel,
    Escape,
    Dismissed,
    Destroyed,
}

/// <summary>Something that a message queue can show. It may be hidden and shown again any number of times before it ends.</summary>
public interface IQueueableMessage
{
    /// <summary>The name by which the message is found in its queue.</summary>
    string ID { get; }

    /// <summary>The queue, which sets this itself; the message tells it when it has ended.</summary>
    IQueueableMessageDisplayer? Queue { get; set; }

    /// <summary>Shows the message, under the dialog root of the manager.</summary>
    void Show();

    /// <summary>Hides the message without ending it. Also called for one that was never shown, or that has ended.</summary>
    void Hide();
}

public interface IQueueableMessageDisplayer
{
    void MessageDismissed(IQueueableMessage closedMessage, DialogResult result, ObjectDictionary? userInfo = null);
}
