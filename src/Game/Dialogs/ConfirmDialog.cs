/*
 * Builds a confirmation card with a red inset that holds a text apart from the ordinary message.
 * Build creates the component, and OnCard lays out the card and returns its root. Both texts start
 * empty, so CriticalMessage and Message are set on the built dialog.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Asks again before something that cannot be undone.</summary>
public sealed class ConfirmDialog : Dialog
{
    public Text CriticalMessageBox { get; private set; } = null!;

    /// <summary>The text that names what the player is about to lose.</summary>
    public string CriticalMessage
    {
        get => CriticalMessageBox.Value;
        set => CriticalMessageBox.Value = value;
    }

    public static SceneObject Build()
    {
        var dialog = new ConfirmDialog();
        // OnCard places `picture` above the message and reverses the buttons, so Yes, first in the
        // array, stands at the right.
        return dialog.OnCard(
            "ConfirmDialog",
            "Are you sure?",
            picture: new Inset
            {
                Name = "Critical",
                Colour = Palette.Red.WithAlpha(.13f),
                Padding = (28, 22),
                Children =
                {
                    new Row(22)
                    {
                        new Picture(Icons.Warning, 62) { Colour = Palette.Red },
                        (dialog.CriticalMessageBox = new Text("", 42) { Colour = Face.Red.Lip }),
                    },
                },
            },
            buttons: [new Button("Yes", Face.Red, pressed: dialog.Yes), new Button("No", Face.Blue, pressed: dialog.No)]
        );
    }
}
