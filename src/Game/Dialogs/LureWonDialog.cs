/*
 * Shows the picture and name of a lure under a fixed title and message. Build creates both widgets
 * empty, so Initialize must run on a built dialog.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Tells that the player has won the lure that a fish had in its mouth.</summary>
public sealed class LureWonDialog : Dialog
{
    public Text LureName { get; private set; } = null!;
    public Picture LureImage { get; private set; } = null!;

    public void Initialize(Lure lure)
    {
        // The picture widget itself is handed to the lure, which loads its icon into it.
        lure.LoadIcon(LureImage);
        // A lure without a name leaves the text empty.
        LureName.Value = lure.Name ?? "";
    }

    public static SceneObject Build()
    {
        var dialog = new LureWonDialog();
        return dialog.OnCard(
            "LureWonDialog",
            "You found a lure!",
            "It was stuck in the fish's lip. Finders keepers.",
            picture: new Inset(10)
            {
                Colour = Palette.PictureCell,
                Padding = (24, 26),
                Radius = 24,
                Children = { (dialog.LureImage = new Picture { Size = new(400, 290) }), (dialog.LureName = new Text("", 54)) },
            },
            buttons: [new Button("Into the box", Face.Orange, Icons.TackleBox, dialog.Yes)]
        );
    }
}
