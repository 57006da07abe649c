using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Util;

/// <summary>
/// Marks a part of a screen that settings from a server may restyle. A setting that is absent or unusable changes nothing.
/// </summary>
public sealed partial class ConfigurableUIComponent : Component
{
    /// <summary>The nine places of a text in its box, row by row: the column is the value modulo 3.</summary>
    enum Anchor
    {
        UpperLeft,
        UpperCenter,
        UpperRight,
        MiddleLeft,
        MiddleCenter,
        MiddleRight,
        LowerLeft,
        LowerCenter,
        LowerRight,
    }

    enum HorizontalOverflow
    {
        Wrap,
        Overflow,
    }

    enum VerticalOverflow
    {
        Truncate,
        Overflow,
    }

    /// <summary>The greatest length in units that is taken from outside.</summary>
    const float Largest = 4000;
    const float LargestFont = 300,
        WidestOutline = 12,
        UsualOutline = 2;

    static readonly Align[] Sides = [Align.Start, Align.Center, Align.End];
    static readonly TextAlign[] TextSides = [TextAlign.Left, TextAlign.Center, TextAlign.Right];

    ObjectDictionary settings = [];
    SceneObject? styledBy;
    Action? undo;

    /// <summary>
    /// Gives every configurable part of a screen, hidden ones too, the settings under its object's name. Rows are reused:
    /// what the same screen set before is taken back first, except for words, which the screen writes itself.
    /// </summary>
    public static void ApplyAll(SceneObject screen, Func<string, ObjectDictionary?> settingsOf)
    {
        foreach (var part in screen.GetAllBelow<ConfigurableUIComponent>().ToArray())
        {
            if (part.styledBy == screen)
            {
                part.undo?.Invoke();
                (part.undo, part.styledBy) = (null, null);
            }
            if (settingsOf(part.Object.Name) is not { Count: > 0 } found)
                continue;
            part.styledBy ??= screen;
            part.ApplyConfiguration(found);
        }
    }

    /// <summary>Applies the settings. The callback is called when the picture of "ImageURL" has come or failed.</summary>
    public void ApplyConfiguration(ObjectDictionary? configuration, Action<Picture>? imageSetupCallback = null)
    {
        if (configuration == null)
            return;
        settings = configuration;
        if (Object.Get<Text>() is { } text)
        {
            ApplyText(text);
            ApplyEffects(text);
        }
        if (Object.Get<Picture>() is { } image)
            ApplyImage(image, imageSetupCallback);
        ApplySizes(Object.Box);
        if (Object.Get<Line>() is { } line)
            ApplyLayout(line);
    }

    void ApplyText(Text text)
    {
        text.Value = settings.Get<string>("Text") ?? text.Value;
        var (ink, shadow) = text.OwnColours;
        undo = (() => text.OwnColours = (ink, shadow)) + undo;
        text.OwnColours = (GetColor("TextColor") ?? ink, shadow);
        Set(GetWhole("TextSize") is { } size and > 0 ? Math.Min(size, LargestFont) : null, text.FontSize, value => text.FontSize = value);
        Set(GetNumber("LineSpacing"), text.LineSpacing, value => text.LineSpacing = value);
        if (GetEnum<Anchor>("TextAlignment") is { } anchor)
        {
            Set(TextSides[(int)anchor % 3], text.Align, value => text.Align = value);
            Set(1 - (int)anchor / 3 * .5f, text.Rise, value => text.Rise = value);
        }
        if (GetEnum<HorizontalOverflow>(nameof(HorizontalOverflow)) is { } sideways)
            Set(sideways == HorizontalOverflow.Wrap, text.Wrap, value => text.Wrap = value);
        // Words that do not fit are not cut off but shrink.
        if (GetEnum<VerticalOverflow>(nameof(VerticalOverflow)) is { } downwards)
            Set(downwards == VerticalOverflow.Truncate, text.ShrinkToFit, value => text.ShrinkToFit = value);
    }

    /// <summary>Changes the shadow and the outline of a text. One that is missing is added when its colour is set.</summary>
    void ApplyEffects(Text text)
    {
        var (hasShadow, hasOutline) = (text.ShadowColour.A > 0, text.OutlineWidth > 0);
        if (!hasShadow && !hasOutline)
            return;
        if (hasOutline || GetColor("OutlineColor") != null)
        {
            var colour = GetColor("OutlineColor") ?? text.OutlineColour;
            Set(
                GetBool("OutlineUseGraphicAlpha") == true ? colour.Faded(text.Colour.A) : colour,
                text.OutlineColour,
                value => text.OutlineColour = value
            );
            var widest = new[] { GetNumber("OutlineDistanceX"), GetNumber("OutlineDistanceY") }.Max(static way => way < 0 ? -way : way);
            Set(
                Math.Min(widest ?? (hasOutline ? text.OutlineWidth : UsualOutline), WidestOutline),
                text.OutlineWidth,
                value => text.OutlineWidth = value
            );
        }
        if (hasShadow || GetColor("ShadowColor") != null)
        {
            text.OwnColours = (text.OwnColours.Ink, GetColor("ShadowColor") ?? text.OwnColours.Shadow);
            Set(GetNumber("ShadowDistanceX"), text.ShadowAside, value => text.ShadowAside = value);
            Set(-GetNumber("ShadowDistanceY"), text.ShadowDepth, value => text.ShadowDepth = value);
            Set(GetBool("ShadowUseGraphicAlpha"), text.ShadowFades, value => text.ShadowFades = value);
        }
    }

    void ApplySizes(Box box)
    {
        Set(GetBool("IgnoreLayout"), box.IsFree, value => box.IsFree = value);
        if (box.IsFree)
            return;
        Set(GetLength("Width", () => box.Width), box.OwnSize.X, value => box.Width = value);
        Set(GetLength("Height", () => box.Height), box.OwnSize.Y, value => box.Height = value);
        Set(GetNumber(Object.Parent?.Get<Row>() != null ? "FlexibleWidth" : "FlexibleHeight"), box.Grow, value => box.Grow = value);
    }

    /// <summary>The length that is set for a side; null leaves it as the template has it. A negative length is ignored.</summary>
    float? GetLength(string side, Func<float> present)
    {
        var preferred = GetNumber("Preferred" + side) is { } given and >= 0 ? given : (float?)null;
        return GetNumber("Min" + side) is { } least && least > (preferred ?? present()) ? least : preferred;
    }

    void ApplyLayout(Line line)
    {
        var isRow = line is Row;
        if (GetEnum<Anchor>("LayoutChildAlignment") is { } anchor)
        {
            var (sideways, downwards) = (Sides[(int)anchor % 3], Sides[(int)anchor / 3]);
            Set(isRow ? sideways : downwards, line.Pack, value => line.Pack = value);
            Set(isRow ? downwards : sideways, line.Align, value => line.Align = value);
        }
        if (GetBool(isRow ? "ExpandHeight" : "ExpandWidth") is { } stretch && stretch != (line.Align == Align.Stretch))
            Set(stretch ? Align.Stretch : Align.Start, line.Align, value => line.Align = value);
        Set(GetBool(isRow ? "ExpandWidth" : "ExpandHeight"), line.Spread, value => line.Spread = value);
        Set(GetNumber("Spacing"), line.Gap, value => line.Gap = value);
        Set(GetEdges(line.Padding, side => GetWhole(side + "Padding")), line.Padding, value => line.Padding = value);
    }

    void Set<T>(T? wanted, T present, Action<T> write)
        where T : struct
    {
        if (wanted is not { } value || value.Equals(present))
            return;
        write(value);
        undo = (() => write(present)) + undo;
    }

    static Edges GetEdges(Edges present, Func<string, float?> read) =>
        new(read("Left") ?? present.Left, read("Top") ?? present.Top, read("Right") ?? present.Right, read("Bottom") ?? present.Bottom);

    float? GetNumber(string key) => settings.Get<double?>(key) is { } number && Math.Abs(number) <= Largest ? (float)number : null;

    float? GetWhole(string key) => GetNumber(key) is { } number ? MathF.Truncate(number) : null;

    bool? GetBool(string key) => settings.Get<bool?>(key);

    Colour? GetColor(string key) => Colour.TryParse(settings.Get<string>(key), out var colour) ? colour : (Colour?)null;

    T? GetEnum<T>(string key)
        where T : struct, Enum =>
        Enum.TryParse<T>(settings.Get<string>(key), ignoreCase: true, out var value) && Enum.IsDefined(value) ? value : null;
}

public static class ConfigurableWidgets
{
    /// <summary>Lets the settings under that name restyle the widget.</summary>
    public static T Configurable<T>(this T widget, string name)
        where T : Widget
    {
        widget.Name = name;
        widget.Components.Add(new ConfigurableUIComponent());
        return widget;
    }
}
