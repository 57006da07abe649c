/*
 * Builds a row with a sign and a sentence for each line of the content folder's privacy.txt; the
 * consent form shows it as its picture.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Desktop;

/// <summary>What is kept about the player, and where.</summary>
public sealed class PrivacyPage : Inset
{
    static readonly Sprite[] Signs = [Icons.Home, Icons.Book, Icons.Lock, Icons.Globe, Icons.Trash];

    public PrivacyPage(float fontSize)
        : base(fontSize * .6f)
    {
        (Padding, Align) = ((34, 28), Align.Stretch);
        // The file is read anew for each page. Signs follow the order of the lines and repeat
        // after five, so the sixth line has the first sign again.
        foreach (var (at, sentence) in File.ReadAllLines(ContentFolder.File("texts", "privacy.txt")).Index())
            Add(
                new Row(24)
                {
                    new Picture(Signs[at % Signs.Length]) { Size = new(fontSize * 1.5f), Colour = Palette.Blue },
                    new Sentence(sentence, fontSize) { Grow = 1, Align = TextAlign.Left },
                }
            );
    }
}
