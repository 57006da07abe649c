using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

/// Warns the player while the device's clock is clearly wrong. A lesson is not disturbed: the warning waits for its end.
public sealed class SystemClockChecker : Component
{
    const string TutorialEndedNotification = "TutorialEnded";

    static DialogMessage? queuedMessage;

    static SystemClockChecker() => FreshStart.Add(static () => queuedMessage = null);

    public void DoInitialization()
    {
        Zereze.Instance.OnResume += CheckClockNow;
        // At the start no server has answered yet.
        NotificationCenter.DefaultCenter.AddObserver(TryAgainLater, TimeUtil.ServerTimeReceivedNotification);
        CheckClockNow();
    }

    public static void CheckClockNow()
    {
        if (!TimeUtil.IsSystemClockDefinitelySetIncorrectly)
        {
            if (queuedMessage != null)
                MessageQueueManager.Instance.SystemMessages.Remove(queuedMessage, DialogResult.Dismissed);
        }
        else if (queuedMessage == null)
        {
            Warn();
        }
    }

    static void Warn()
    {
        if (HalvikSaveManager.Instance?.CurrentSaveGame is not { } game || game.Tutorials.ActiveTutorial.Exists())
        {
            NotificationCenter.DefaultCenter.RemoveObserver(typeof(SystemClockChecker), TutorialEndedNotification);
            NotificationCenter.DefaultCenter.AddObserver(TryAgainLater, TutorialEndedNotification);
            return;
        }
        queuedMessage = new DialogMessage("The date/time settings are wrong. This may prevent your game from being saved.", "", "OK");
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            queuedMessage,
            static answer =>
            {
                if (answer.Message == queuedMessage)
                    queuedMessage = null;
            }
        );
    }

    static void TryAgainLater(Notification note) => CheckClockNow();
}
