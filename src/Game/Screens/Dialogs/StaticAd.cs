/*
 * Builds a fixed card, a picture beside a few lines of text, around a plain Dialog, and hands back
 * its scene object; showing it is left to the caller.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

/// Stands in when no advertiser has a video to show.
static class StaticAd
{
    public static SceneObject Build()
    {
        // Made ahead of its card because both ways out call back into this one instance: closing
        // goes to Dismiss, the button to Yes.
        var dialog = new Dialog();
        return dialog.OnCard(
            "StaticAd",
            closed: dialog.Dismiss,
            width: 1180,
            content:
            [
                new Row(0)
                {
                    // The picture's frame has a set size, 430 by 470, while the text column beside
                    // it has Grow = 1 to take the width that is left.
                    new Inset
                    {
                        Colour = Palette.PictureCell,
                        Size = new(430, 470),
                        Radius = 24,
                        Children = { new Picture(GuidePoses.All[2], 500) { At = Place.Bottom() } },
                    },
                    new Column(22)
                    {
                        Grow = 1,
                        Padding = new Edges(40, 0, 0, 0),
                        Children =
                        {
                            new Note("This handful of worms is brought to you by", 32),
                            new Heading("Old Zaz's Net Loft", 78) { Colour = Palette.Rust },
                            new Sentence("Nets mended while you wait.<br>Stories told while you wait.<br>You will wait.", 40),
                            new Ribbon("Since 1961", fontSize: 40),
                        },
                    },
                },
            ],
            buttons: [new Button("Thanks, Zaz", Face.Orange, pressed: dialog.Yes)]
        );
    }
}
