/*
 * Makes the widgets of the appearance dialog and keeps its portraits in step with the stored look.
 * The constructor creates the controls and wires them to the dialog's methods; Build then arranges
 * them on a card. Choosing a tile calls SetCharacter or SetSkinColor, which store the choice and
 * call ShowLook to renew the tiles and the figure.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

// The dialog has the figure at the left and the choices at the right.
public sealed partial class CharacterAppearanceDialog
{
    readonly AnglerPreview preview = new() { At = Place.Fill() };

    /// <summary>
    /// Private, so that other classes get the dialog through Build, which also puts these widgets
    /// in their places.
    /// </summary>
    CharacterAppearanceDialog()
    {
        PlayerName = new TextField("Your name", NameLengthLimit, SetPlayerName)
        {
            Name = "PlayerName",
            Size = new(0, 84),
            Grow = 1,
            FontSize = 42,
        };
        EditNameButton = new Button("Rename", Face.Blue, Icons.Pencil, EditName) { Height = 76 };
        ShareAvatar = new Toggle("Show my profile picture to other players", changed: SetShareAvatar);
        // The index counts from 0 but characters are stored from 1, so "Fisherman" calls
        // SetCharacter(1) and "Fisherwoman" SetCharacter(2).
        Characters = [.. new[] { "Fisherman", "Fisherwoman" }.Select((name, index) => new LookTile(name, () => SetCharacter(index + 1)))];
        // Colours are stored from 0, so the index is passed on as it is: "Green" calls
        // SetSkinColor(2). Another order of names would change what a tile stores.
        SkinColors =
        [
            .. new[] { "White", "Purple", "Green", "Orange" }.Select((name, index) => new LookTile(name, () => SetSkinColor(index))),
        ];
    }

    public TextField PlayerName { get; }
    public Button EditNameButton { get; }
    public Toggle ShareAvatar { get; }

    /// <summary>The tiles of the characters, in the order of `PlayerCharacterType` from `HumanMale` on.</summary>
    public LookTile[] Characters { get; }

    /// <summary>The tiles of the colours, in the order of `PlayerSkinColor` from `White` on.</summary>
    public LookTile[] SkinColors { get; }

    public static SceneObject Build()
    {
        var dialog = new CharacterAppearanceDialog();
        var stage = new Inset
        {
            Width = 500,
            Radius = 24,
            Colour = Palette.Teal,
            Children = { dialog.preview },
        };
        var choices = new Column(16)
        {
            Width = 740,
            Align = Align.Stretch,
            Children =
            {
                Label("Name"),
                new Row(18) { dialog.PlayerName, dialog.EditNameButton },
                Label("Angler"),
                new Row(20) { Pack = Align.Start, Children = { dialog.Characters } },
                Label("Skin color"),
                new Row(20) { Pack = Align.Start, Children = { dialog.SkinColors } },
                dialog.ShareAvatar,
                new Column(0)
                {
                    Padding = new Edges(0, 16, 0, 0),
                    Children = { new Button("That's me", Face.Orange, Icons.Check, dialog.Yes) { Size = new(740, 96) } },
                },
            },
        };
        // Closing the card runs Cancel and not Yes, which is the method that takes over a typed
        // name.
        var root = dialog.OnCard(
            Template,
            "Your angler",
            closed: dialog.Cancel,
            width: 1376,
            content: [new Row(40) { Align = Align.Stretch, Children = { stage, choices } }]
        );
        dialog.DialogBox!.Box.At = Place.Center(0, -22);
        return root;

        static Heading Label(string text) => new(text, 36) { Align = TextAlign.Left, Height = 34 };
    }

    /// <summary>Brings the tiles up to date, each of which shows the look that choosing it would give.</summary>
    void ShowLook()
    {
        // These tiles differ in character and share the stored skin colour, so they too have to
        // change when a colour is chosen.
        foreach (var (index, tile) in Characters.Index())
            tile.Portrait.Sprite = AnglerPortraits.Of((PlayerData.PlayerCharacterType)(index + 1), Angler.SkinColor);
        // The other way round: the stored character in each colour, with no offset as the colours
        // start at 0.
        foreach (var (index, tile) in SkinColors.Index())
            tile.Portrait.Sprite = AnglerPortraits.Of(Angler.Character, (PlayerData.PlayerSkinColor)index);
        // The preview only notes the save here and loads the figure in its own routine, so this
        // returns without waiting for it.
        preview.Show(SaveGame);
    }

    /// <summary>
    /// A tab with an empty caption that shows a portrait instead. The name it is given becomes the
    /// widget's name, not a visible text.
    /// </summary>
    public sealed class LookTile : Tab
    {
        public LookTile(string name, Action chosen)
            : base("", chosen: chosen)
        {
            (Name, Size) = (name, new(170));
            Add(
                new Inset
                {
                    At = Place.Fill(9),
                    Radius = 18,
                    Colour = Palette.Teal,
                    Children = { Portrait },
                }
            );
        }

        /// <summary>
        /// Its initializer runs before the constructor's body, which can therefore add it. The
        /// sprite is not set until ShowLook runs.
        /// </summary>
        public Picture Portrait { get; } = new() { At = Place.Fill() };
    }
}
