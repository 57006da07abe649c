using Vantor.Util;

namespace Vantor.Ui;

/// How the player, or something else, ended a message.
public enum DialogResult
{
    Yes,
    No,
    Cancel,
    Escape,
    Dismissed,
    Destroyed,
}

/// Something that a message queue can show. It may be hidden and shown again any number of times before it ends.
public interface IQueueableMessage
{
    /// Finds the message in its queue.
    string ID { get; }

    /// Whom the message tells that it has ended. The queue sets it.
    IQueueableMessageDisplayer? Queue { get; set; }

    /// Puts it on the screen, under the dialog root of the manager.
    void Show();

    /// Takes it off the screen without ending it. Also called for one that was never shown, or that has ended.
    void Hide();
}

public interface IQueueableMessageDisplayer
{
    void MessageDismissed(IQueueableMessage closedMessage, DialogResult result, ObjectDictionary? userInfo = null);
}
