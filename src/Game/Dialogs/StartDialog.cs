/*
 * Builds two cards: the choice between a new game and signing in, and the explanation of cloud
 * saving. The first card's question button queues a message under the name that BuildCloudSaving
 * gives its card, so the two names must stay alike.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>Asks a new player whether they are new, or have a game in the cloud.</summary>
public sealed class StartDialog : Dialog
{
    /// <summary>
    /// Index 0 puts the explanation ahead of every message already waiting in the queue.
    /// </summary>
    public void LearnMoreAboutCloudSaving() =>
        MessageQueueManager.Instance.GameMessages.InsertMessage(0, new PrefabDialogMessage("CloudSavingDialog"));

    public static SceneObject Build()
    {
        // With Escape off, the player has to answer by a button: Yes for a newcomer, No to sign
        // in.
        var dialog = new StartDialog { CanCloseWithEscape = false };
        return dialog.OnCard(
            "TutorialOrLogin",
            "Welcome aboard!",
            "Is this your first time out? If you have a game already, sign in, and it comes back.",
            content:
            [
                new Row
                {
                    new Button("What is cloud saving?", Face.Cream, Icons.Question, dialog.LearnMoreAboutCloudSaving) { LabelSize = 34 },
                },
            ],
            buttons:
            [
                new Button("I'm new here", Face.Orange, pressed: dialog.Yes),
                new Button("Sign in", Face.Blue, Icons.CloudSave, dialog.No),
            ]
        );
    }

    /// <summary>The explanation that the question mark opens.</summary>
    public static SceneObject BuildCloudSaving()
    {
        var dialog = new Dialog();
        // The pattern fails on a null Cloud too, so the text about a folder appears only when a
        // cloud exists and lies on this computer.
        return dialog.OnCard(
            "CloudSavingDialog",
            "Cloud saving",
            SaveDoors.Cloud is { IsOnThisComputer: true }
                ? "Sign in, and your game is kept under your name: every fish, every lure, every coin. Others can sign in here and play their own.<br><br>This cloud is a folder on this computer. Copy the game's folder somewhere safe now and then."
                : "Sign in, and your game is kept safe in the cloud: every fish, every lure, every coin.<br><br>Lose your computer in the lake, sign in on the next one, and carry on where you stopped.",
            picture: new Picture(Icons.CloudSave, 130) { Colour = Palette.Blue },
            buttons: [new Button("Got it", Face.Orange, pressed: dialog.Yes)]
        );
    }
}
