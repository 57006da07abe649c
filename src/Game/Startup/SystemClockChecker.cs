using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Warns the player while the device's clock is clearly wrong. Lessons and the guide are not disturbed: the warning waits for
/// their end.
/// </summary>
public sealed class SystemClockChecker : Component
{
    /// <summary>The notifications that tell of the end of a lesson.</summary>
    static readonly string[] Occasions = [TutorialManager.TutorialEndedNotification, MainMenuController.LoadedNotification];

    static DialogMessage? queuedMessage;

    static SystemClockChecker() => FreshStart.Add(static () => queuedMessage = null);

    public void DoInitialization()
    {
        Zereze.Instance.OnResume += CheckClockNow;
        // At the start no server has answered yet, so this is tried again later.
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
        foreach (var occasion in Occasions)
            NotificationCenter.DefaultCenter.RemoveObserver(typeof(SystemClockChecker), occasion);
        if (HalvikSaveManager.Instance?.CurrentSaveGame is not { } game || IsBeingTaught(game.Tutorials))
        {
            foreach (var occasion in Occasions)
                NotificationCenter.DefaultCenter.AddObserver(TryAgainLater, occasion);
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

    static bool IsBeingTaught(TutorialManager tutorials) =>
        !tutorials.TutorialLakeFinished() || tutorials.ActiveTutorial != null || ZAZDialog.Speaking != null;

    static void TryAgainLater(Notification note) => CheckClockNow();
}
