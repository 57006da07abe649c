/*
 * Sets a large picture of the guide, a question card and a speech bubble into one frame, with a
 * line of text that reports the latest answer. The card's closing action and its two buttons each
 * write to that one Text, which is the only thing that changes after building.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A question on a card, and the guide with something to say.</summary>
static class DialogPage
{
    public static Widget Build()
    {
        // Made ahead of the tree because the three callbacks below capture it. It joins the tree
        // as the last child.
        var answer = new Text("Nothing answered yet", 34) { At = Place.TopLeft(30, 12) };
        // Every child brings its own At, so the row serves as a frame of fixed height whose
        // corners they are measured from. The negative offsets push the guide's picture past the
        // lower left corner.
        return new Row(0)
        {
            Height = 880,
            Children =
            {
                new Picture(GuidePoses.All[0], 640) { At = Place.BottomLeft(-56, -40) },
                new Card("Row back to shore?", () => answer.Value = "Closed")
                {
                    At = Place.TopRight(50, 60),
                    Width = 960,
                    Children =
                    {
                        new Sentence(
                            "There are 6 minutes left on your outing.<br>The <color=#B3500F>3 fish</color> in your net go to market.",
                            42
                        ),
                        new Row(28)
                        {
                            new Button("Row home", Face.Blue, Icons.Home, () => answer.Value = "Rowing home") { Size = new(420, 108) },
                            new Button("Keep fishing", Face.Orange, Icons.Hook, () => answer.Value = "Staying out")
                            {
                                Size = new(420, 108),
                            },
                        },
                    },
                },
                new Bubble("Zaz")
                {
                    At = Place.BottomRight(50, 40),
                    Width = 890,
                    Align = Align.Start,
                    Children =
                    {
                        new Text("Pike feed hardest just before sunset.<br>Try the red chugger near the lily pads!", 41)
                        {
                            Align = TextAlign.Left,
                        },
                        new Text("Next", 34) { At = Place.BottomRight(40, 26), Colour = Palette.Rust },
                    },
                },
                answer,
            },
        };
    }
}
