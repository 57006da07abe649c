using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>The box over the support form that tells how sending goes.</summary>
public sealed class SupportStatusMessage : Column
{
    readonly Text title;
    readonly Sentence body = new("");
    readonly Spinner spinner = new(110) { Colour = Palette.Orange };
    readonly Button button,
        openFolder;
    Action? callback;
    string? shownFolder;

    public SupportStatusMessage()
        : base(0)
    {
        (Name, At, Shown) = ("Status", Place.Fill(), false);
        button = new Button("OK", Face.Orange, pressed: Dismiss);
        openFolder = new Button("Open folder", Face.Blue, pressed: () => ApplicationUtils.OpenFolder(shownFolder!));
        var card = new Card("Status", null)
        {
            At = Place.Center(),
            Width = 1160,
            Align = Align.Stretch,
        };
        DialogCard.MakeRoomForTitle(card, hasTitle: true);
        card.Children.Add([new Row { spinner }, body, new Row { Even = 426, Children = { openFolder, button } }]);
        title = card.Plank!.Title;
        Children.Add([new Dimmer(), card]);
    }

    /// <summary>
    /// Fills in the box. While it waits for something it has a spinner, and its button is not the main one. With a folder it
    /// has a button that opens it.
    /// </summary>
    public SupportStatusMessage SetContents(
        string msgTitle,
        string msgBody,
        string buttonText,
        Action? dismissed,
        bool isWaiting = false,
        string? folder = null
    )
    {
        shownFolder = folder;
        openFolder.Shown = folder != null;
        title.Value = msgTitle;
        body.Value = msgBody;
        button.Label = buttonText;
        callback = dismissed;
        spinner.Object.Parent!.Active = isWaiting;
        button.Face = isWaiting ? Face.Blue : Face.Orange;
        body.FontSize = DialogCard.SizeOfMessage(msgBody);
        return this;
    }

    public void Show() => Shown = true;

    public void Dismiss()
    {
        callback?.Invoke();
        Shown = false;
        SetContents("", "", "", null);
    }
}
