/*
 * Shows whose account was signed out and when it was last saved, above the choice to sign in or
 * not. Build creates the card with both profile texts empty. The properties write straight into
 * these widgets and the second button, so they can only be set after Build.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Tells that the player's account no longer answers, and lets them sign in again or go on without it.</summary>
public sealed class SignInErrorDialog : Dialog
{
    Text currentProfileNameTextBox = null!,
        lastSyncedTextBox = null!;

    public string ProfileName
    {
        get => currentProfileNameTextBox.Value;
        set => currentProfileNameTextBox.Value = value;
    }

    /// <summary>
    /// Keeps the date itself beside the text made from it, so the getter returns the exact value.
    /// Until it is first set, the line stays empty rather than saying "never".
    /// </summary>
    public DateTime LastSynced
    {
        get;
        set
        {
            field = value;
            // A default DateTime lies in year 1 and stands for no save at all, so it reads
            // "never"; any later year is written as a date.
            lastSyncedTextBox.Value = "Last saved to the cloud: " + (value.Year > 1 ? value.ToString(SaveSummary.DateFormat) : "never");
        }
    }

    /// <summary>
    /// Index 1 is the button that answers No, by its place in the array in Build. Changing the
    /// order there would relabel the wrong button.
    /// </summary>
    public string DontLoginOptionTitle
    {
        get => Buttons[1].Label;
        set => Buttons[1].Label = value;
    }

    public static SceneObject Build()
    {
        var dialog = new SignInErrorDialog();
        return dialog.OnCard(
            "SignBackInDialog",
            "Sign back in",
            "You have been signed out. Sign in again to keep your game in the cloud.",
            content:
            [
                new Inset
                {
                    Colour = Palette.PaperCell.WithAlpha(.75f),
                    Padding = (28, 22),
                    Children =
                    {
                        new Row(24)
                        {
                            Pack = Align.Start,
                            Children =
                            {
                                new Picture(Icons.Person, 76) { Colour = Palette.InkNote },
                                new Column(2)
                                {
                                    Align = Align.Start,
                                    Children =
                                    {
                                        (dialog.currentProfileNameTextBox = new Text("", 42)),
                                        (dialog.lastSyncedTextBox = new Note("", 30)),
                                    },
                                },
                            },
                        },
                    },
                },
            ],
            buttons: [new Button("Sign in", Face.Orange, pressed: dialog.Yes), new Button("Not now", Face.Blue, pressed: dialog.No)]
        );
    }
}
