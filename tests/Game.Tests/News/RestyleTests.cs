/*
 * Checks that settings from outside can restyle widgets and load their pictures, and that a widget
 * loses such changes when it is used again. Styled puts a widget on a canvas under a name and
 * applies JSON to it, which most tests build on. Pictures arrive later by download or at once from
 * data in the address, so tests of downloads wait with Until.
 */
using Halvik.LocalServer;
using Halvik.Tests.Mail;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.News;

public sealed class RestyleTests : MailTest
{
    const string Address = ServerSettings.InsideAddress + "/pictures/perch-weekend.png?v=2";

    public RestyleTests() => SwitchOn();

    static T Styled<T>(T widget, string settings)
        where T : Widget
    {
        // The widget joins the scene and becomes configurable first, since ApplyAll looks for
        // parts that are.
        Scenes.Persistent.Add(new Canvas { widget.Configurable("Part") });
        ConfigurableUIComponent.ApplyAll(widget, _ => Json.ParseObject(settings));
        return widget;
    }

    static Picture PictureOf(string url) => Styled(new Picture(), $$"""{"ImageURL": "{{url}}"}""");

    [Fact]
    public void Settings_change_what_they_name_and_a_reused_row_forgets_them()
    {
        const string Settings = """{"TextSize": 17.9, "TextColor": "no colour", "TextAlignment": "upperleft", "OutlineColor": "#FF0000"}""";
        var (shaded, plain) = (Styled(new Text("a") { ShadowColour = Palette.Ink }, Settings), Styled(new Text("a"), Settings));
        // 17.9 is cut to 17 and not rounded, and a colour that cannot be read leaves the old one.
        Assert.Equal((17, Palette.Cream, TextAlign.Left), (shaded.FontSize, shaded.Colour, shaded.Align));
        // The same outline colour widens only the text that has a shadow colour.
        Assert.True(shaded.OutlineWidth > 0 && plain.OutlineWidth == 0);
        // Null settings are what a row gets when it is reused without any of its own. The size and
        // outline go back to 38 and 0.
        ConfigurableUIComponent.ApplyAll(shaded, static _ => null);
        Assert.Equal((38, 0), (shaded.FontSize, shaded.OutlineWidth));

        var row = Styled(
            new Row { Padding = 5, Width = 50 },
            """{"LeftPadding": -2.5, "ExpandHeight": true, "IgnoreLayout": true, "MinWidth": 90}"""
        );
        // Only the left side changes, with -2.5 cut to -2. The minimum width of 90 does not touch
        // the width of 50.
        Assert.Equal((new Edges(-2, 5, 5, 5), Align.Stretch, 50), (row.Padding, row.Align, row.Width));
    }

    [Fact]
    public void Those_who_want_one_picture_share_its_download()
    {
        var (gone, first, second) = (PictureOf(Address), PictureOf(Address), PictureOf(Address));
        // The first to ask is destroyed while the download is still on its way, which must not end
        // it for the other two.
        gone.Object.DestroyNow();
        Assert.False(first.Shown);
        Until(() => first.Shown);
        Assert.Same(first.Sprite, second.Sprite);
    }

    [Fact]
    public void What_is_no_picture_or_too_large_shows_nothing_and_does_not_stay_pending()
    {
        // One row of 30,000 pixels at four bytes each makes the 120,000 bytes: a valid picture
        // that is too large only by its width.
        var huge = Convert.ToBase64String(new Bitmap(30_000, 1, new byte[120_000]).ToPng());
        // The same bad text comes twice, because a first failure left pending would keep the
        // second request waiting. "AAAA" can be decoded but is no picture.
        foreach (var data in (string[])["!!", "!!", "AAAA", huge])
        {
            var (picture, isAnswered) = (Styled(new Picture(), "{}"), false);
            picture
                .Object.Require<ConfigurableUIComponent>()
                .ApplyConfiguration(new() { ["ImageURL"] = "data:image/png;base64," + data }, _ => isAnswered = true);
            // No time passes before this check, so the callback has to come during the call even
            // when there is nothing to show.
            Assert.True(isAnswered && picture.Sprite == null);
        }
    }

    [Fact]
    public void A_letter_brings_its_own_looks()
    {
        // The letter must lie in the server's folder before Resume, so that it is there when the
        // mail is asked for. The closing braces are spaced because two together would end an
        // interpolation in this kind of string.
        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(Path.Combine(Server.Folder, Letter.FolderName)).FullName, "900.json"),
            $$"""{"messageID": 900, "title": "Hello", "viewConfigurations": {"Title": {"TextSize": 70}, "Image": {"ImageURL": "{{Address}}"} } }"""
        );
        Resume();
        HalvikInbox.ShowMail();
        Pass(1);
        var letter = Scenes.FindAll<InboxMessageDisplayer>().Single(static row => row.Message?.ID == 900);
        Until(() => letter.Images[0].Shown);
        Assert.Equal(70, letter.TitleBox!.FontSize);
    }
}
