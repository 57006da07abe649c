/*
 * Sets two cards made by the same method side by side and applies settings to one of them, so each
 * difference between them comes from the settings. Sample gives the card and its parts names
 * through Configurable, and Settings returns JSON with one block for each of these names. Build
 * joins the two with ApplyAll, which asks for the block of a part by its name.
 */
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>One card as it was built, and after the settings that a server might send with it.</summary>
public static class RestyleRoom
{
    public static void Build(Scene scene)
    {
        var after = Sample("After");
        scene.Add(
            new Canvas("Restyle")
            {
                new Backdrop(),
                new Row(70) { At = Place.Center(), Children = { Sample("Before"), after } },
            }
        );
        var settings = Settings();
        ConfigurableUIComponent.ApplyAll(after, name => settings.GetChildDictionary(name));
    }

    /// <summary>
    /// The names given here must match the keys in Settings. "Title" is the heading inside the
    /// card, not the title passed in.
    /// </summary>
    static Card Sample(string title) =>
        new Card(title, gap: 20)
        {
            Width = 820,
            Children =
            {
                new Heading("Club evening", 56) { ShadowColour = Palette.PaperCell }.Configurable("Title"),
                new Sentence("Bring your own rod.").Configurable("Message"),
                new Row(16) { Slot("Address"), Slot("Data"), Slot("Asset") }.Configurable("Pictures"),
            },
        }.Configurable("Card");

    /// <summary>
    /// Only the picture carries the name, so the note below keeps telling which source the picture
    /// came from.
    /// </summary>
    static Inset Slot(string name) =>
        new()
        {
            Colour = Palette.PaperCell,
            Children = { new Picture(Icons.Fish) { Size = new(160, 130), Colour = Palette.InkNote }.Configurable(name), new Note(name) },
        };

    /// <summary>
    /// The three pictures try three kinds of address: one on the server, one with the image inside
    /// it and one in the program's resources. In this string single braces are plain JSON, and only
    /// double ones insert a value.
    /// </summary>
    static ObjectDictionary Settings() =>
        Json.ParseObject(
            $$"""
            {
                "Card": { "TopPadding": 120, "BottomPadding": 80, "Spacing": 40 },
                "Title": { "Text": "Perch weekend!", "TextSize": 84.9, "TextColor": "#FFE07A", "OutlineColor": "#7A3410", "OutlineDistanceX": 6, "ShadowColor": "#E8804E" },
                "Message": { "Text": "Double weights until Sunday night.", "TextColor": "#1E6E8C" },
                "Pictures": { "Spacing": 28 },
                "Address": { "ImageColor": "#FFFFFF", "ImageURL": "{{ServerSettings.Address}}/pictures/perch-weekend.png?v=2" },
                "Data": { "ImageColor": "#FFFFFF", "ImageURL": "data:image/png;base64,{{Convert.ToBase64String(Sunset().ToPng())}}" },
                "Asset": { "ImageColor": "#FFFFFF", "ImageURL": "res://films/perch" }
            }
            """
        )!;

    /// <summary>
    /// Computes the pixels row by row, four bytes each. The origin is moved to column 64 and row
    /// 80, so x runs from -64 to 63 and y from -80 to 47.
    /// </summary>
    static Bitmap Sunset()
    {
        const int side = 128;
        return new(
            side,
            side,
            [.. Enumerable.Range(0, side * side).SelectMany(static at => Pixel(at % side - side / 2, at / side - side * 5 / 8))]
        );

        // The sea is tested first and so covers the lower half of the sun, a disc of radius 30
        // around the origin. All sums fit a byte: the sky's green goes from 120 at the horizon to
        // 200 at the top, the sea's from 129 down to 83.
        static byte[] Pixel(int x, int y) =>
            y > 0 ? [35, (byte)(130 - y), 148, 255]
            : x * x + y * y < 900 ? [255, 224, 122, 255]
            : [250, (byte)(120 - y), (byte)(80 - y), 255];
    }
}
