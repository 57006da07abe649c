/*
 * Puts samples of sizes, styles, markup and special characters in a column, and beside it a card
 * with one story set in three ways. Nothing here changes once it is built.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>What texts can do.</summary>
static class TextsPage
{
    /// <summary>
    /// Has to be long enough to wrap over several lines, or left-aligned and justified text would
    /// look alike and the text at size 60 would have no need to shrink into its 460 by 130 box.
    /// </summary>
    const string Story =
        "Pike feed hardest just before sunset. Row quietly along the reeds, let the lure sink for a moment, and then twitch it twice.";

    /// <summary>
    /// The markup sample ends in a bare "&lt;" to show one that opens no tag. The icon tags pick
    /// their pictures by name in the middle of a sentence.
    /// </summary>
    public static Widget Build() =>
        new Row(50)
        {
            Align = Align.Start,
            Pack = Align.Start,
            Children =
            {
                new Column(16)
                {
                    // The numbers in the first labels state sizes. Only "Title 84" passes its own,
                    // the others rely on defaults, so a changed default calls for a new label.
                    Align = Align.Start,
                    Children =
                    {
                        new Heading("Title 84", 84),
                        new Heading("Heading 54"),
                        new Text("Label 38"),
                        new Sentence("Sentence 38 in the wider, lighter face"),
                        new Note("Note 28, the smallest size for sentences"),
                        new Heading("Outlined", 60) { OutlineColour = Palette.Night, OutlineWidth = 12 },
                        new Text("News", 36) { Case = LetterCase.Capitals, LetterSpacing = 2 },
                        new Text("Small Capitals of Halvik", 44) { Case = LetterCase.SmallCapitals, SmallCapitalsBaselineOffset = .04f },
                        new Sentence("<b>bold</b>, <i>slanted</i>, <color=#FFE07A>coloured</color>, <size=56>large</size>, a < b"),
                        new Sentence("480 <icon=silver> or 18 <icon=pearls>, ☀ + 🎣 = 😊, <color=white>`</color> 1,200"),
                        new Sentence("∞ • – — … × ° ½ é ø ß “quoted” ‘so’ € £ ™"),
                    },
                },
                new Card
                {
                    Width = 560,
                    Radius = 32,
                    Align = Align.Stretch,
                    Children =
                    {
                        new Sentence(Story, 34) { Align = TextAlign.Left },
                        new Sentence(Story, 34) { Align = TextAlign.Justified },
                        new Inset
                        {
                            Colour = Palette.PaperCell,
                            Children =
                            {
                                new Sentence(Story, 60) { ShrinkToFit = true, Size = new(460, 130) },
                            },
                        },
                    },
                },
            },
        };
}
