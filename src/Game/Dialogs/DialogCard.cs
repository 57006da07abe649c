using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The look that dialogs share.</summary>
public static class DialogCard
{
    public const float Width = 980;
    const float ButtonWidth = 426;
    static readonly Edges WithTitle = new(48, 100, 48, 54),
        WithoutTitle = new(48, 60, 48, 54);

    /// <summary>
    /// Puts a dialog on a card: its title on a plank, the message, whatever else there is, and the buttons, the last of them
    /// at the left. Without buttons of its own it has a pattern for those that are added. `closed` makes the red cross.
    /// </summary>
    public static SceneObject OnCard(
        this Dialog dialog,
        string name,
        string title = "",
        string message = "",
        Action? closed = null,
        float width = Width,
        Widget? picture = null,
        Widget[]? content = null,
        Button[]? buttons = null
    )
    {
        var card = new Card(title, closed)
        {
            Name = "Card",
            Width = width,
            Align = Align.Stretch,
        };
        card.Components.Add(new Group());
        card.Add(picture);
        card.Add(dialog.MessageBox = new Sentence("") { Name = "Message" });
        card.Children.Add(content ?? []);
        card.Add(dialog.HideForeverToggle = new Toggle("Don't show this again") { Shown = false });
        dialog.Buttons = buttons ?? [new Button("OK", Face.Orange) { Shown = false }];
        foreach (var button in dialog.Buttons)
            button.IsFinal = true;
        card.Add(
            new Row(28)
            {
                Name = "Buttons",
                Even = ButtonWidth,
                Padding = new Edges(0, 14, 0, 0),
                Shown = Array.Exists(dialog.Buttons, static button => button.Shown),
                Children = { Enumerable.Reverse(dialog.Buttons) },
            }
        );
        (dialog.Title, dialog.TitleBack, dialog.DialogBox) = (card.Plank!.Title, card.Plank.Object, card.Object);
        (dialog.TitleText, dialog.Message) = (title, message);

        var root = new SceneObject(name, dialog);
        root.Box.At = Place.Fill();
        dialog.DarkLayer = new Dimmer();
        root.Add(dialog.DarkLayer.Object);
        root.Add(card.Object);
        return root;
    }

    /// <summary>The font size of a message. A long one is written smaller, so that its card stays on the screen.</summary>
    public static float SizeOfMessage(string message) => message.Length > 300 ? 32 : 42;

    /// <summary>Leaves room for the title's plank at the upper edge.</summary>
    public static void MakeRoomForTitle(Card card, bool hasTitle) => card.Padding = hasTitle ? WithTitle : WithoutTitle;
}
