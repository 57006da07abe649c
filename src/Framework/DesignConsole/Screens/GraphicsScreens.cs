/*
 * Lets the user change how the game is drawn while it runs, and look into the fonts it uses. The
 * graphics page writes each change straight to FrameRateDisplayer, QualitySettings or the current
 * QualityLevel; there is no apply step and no copy to go back to. DrawCustomQuality adds its
 * controls only while the custom level is current. The fonts page lists the fonts in use and links
 * each to a page of the characters in its atlas.
 */
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// <summary>How the picture is drawn, and which letters it has needed.</summary>
public static class GraphicsScreens
{
    public static DesignConsoleScreen DesignConsoleGraphicsScreen() =>
        new(
            "Graphics Settings",
            static (form, _) =>
            {
                form.Toggle("Show Frame Rate", FrameRateDisplayer.Active != null, FrameRateDisplayer.Show);
                // The choice writes to the active displayer, so it is drawn only while there is
                // one.
                if (FrameRateDisplayer.Active is { } display)
                    form.Choice(
                        "Frame rate updating",
                        display.RC,
                        [FrameRateDisplayer.Responsive, FrameRateDisplayer.Smooth],
                        ["More responsive", "Smoother"],
                        rc => display.RC = rc
                    );
                // A property cannot be passed by ref, so the level goes through a local variable
                // and is written back only when Choice reports a change.
                var level = QualitySettings.Level;
                if (form.Choice("Quality Level", ref level, QualitySettings.Names))
                    QualitySettings.Level = level;
                // Read after the level may have changed above, so the custom controls appear or
                // vanish in the same draw.
                if (QualitySettings.Current.Name == QualitySettings.Custom)
                    DrawCustomQuality(form, QualitySettings.Current);
            }
        );

    static void DrawCustomQuality(Form form, QualityLevel quality)
    {
        form.Text("<b><size=40>Rendering</size></b>");
        // Values and labels are paired by position: Quarter Res stores 2.
        form.Choice(
            "Texture Quality",
            quality.TextureLimit,
            [0, 1, 2, 3],
            ["Full Res", "Half Res", "Quarter Res", "Eighth Res"],
            limit => quality.TextureLimit = limit,
            columns: 2
        );
        form.Choice("Anistropic Textures", quality.AnisotropicFiltering, mode => quality.AnisotropicFiltering = mode);
        // The stored number is the sample count and not the position in the list, so 4X writes 4.
        form.Choice(
            "Anti Aliasing",
            quality.AntiAliasing,
            [0, 2, 4, 8],
            ["Off", "2X", "4X", "8X"],
            samples => quality.AntiAliasing = samples
        );
        form.Toggle("Realtime Reflection Probes", quality.RealtimeReflections, on => quality.RealtimeReflections = on);
        form.Toggle("Billboards Face Camera", quality.BillboardsFaceCamera, on => quality.BillboardsFaceCamera = on);
        form.Text("<b><size=40>Shadows</size></b>");
        form.Choice("Shadow Projection", quality.ShadowProjection, mode => quality.ShadowProjection = mode);
        // The distance is limited to 15 through 150, so this page cannot set shadows to zero
        // distance.
        form.Slider("Shadow Distance", quality.ShadowDistance, 15, 150, distance => quality.ShadowDistance = distance);
        form.Text("<b><size=40>Other</size></b>");
        form.IntSlider("V Sync Count", quality.VSyncCount, 0, 2, count => quality.VSyncCount = count);
        form.Slider("LOD Bias", quality.LodBias, .3f, 2, bias => quality.LodBias = bias);
        form.IntSlider("Max LOD Level", quality.MaximumLodLevel, 0, 10, level => quality.MaximumLodLevel = level);
    }

    public static DesignConsoleScreen DesignConsoleFontsScreen()
    {
        // Collected once, when the page is made, so text that appears later does not add its font.
        // Order compares the fonts themselves, which requires Font to be comparable.
        var fonts = Scenes.FindAll<Text>().Select(static text => text.Font).Distinct().Order().ToList();
        return new(
            DesignConsoleScreen.DefaultTitle,
            (_, console) =>
            {
                foreach (var font in fonts)
                    console.Link($"Font: {font}", () => DesignConsoleFontScreen(font));
            }
        );
    }

    static DesignConsoleScreen DesignConsoleFontScreen(Font font) =>
        new(
            DesignConsoleScreen.DefaultTitle,
            (form, _) =>
            {
                // Asked for at each draw, so characters added to the atlas while the page is open
                // show up.
                foreach (var (size, characters) in font.CharactersInAtlas())
                    form.Text($"<b>size {size}:</b> {Text.AsWritten(characters)}");
            }
        );
}
