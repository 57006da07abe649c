using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>The colours that the whole game is painted in.</summary>
public static class Palette
{
    public static readonly Colour Night = "#071E2C",
        Deep = "#0D3145",
        Lake = "#16506B",
        Teal = "#46A9B2",
        Mist = "#C4E6E3",
        Inset = "#082435",
        Cream = "#FFF6E2",
        Letter = "#FFFEF9",
        CreamEdge = "#D8BB86",
        Ink = "#12303F",
        InkNote = "#4A6372",
        PaperCell = "#EBD7AD",
        PictureCell = "#CFE6DC",
        Note = "#B5DADD",
        Amount = "#FFE07A",
        Pearl = "#EBDCFB",
        PearlInk = "#6B48A3",
        CoinInk = "#8A4B08",
        Rust = "#B3500F",
        Orange = "#F26B1D",
        Gold = "#F7B125",
        Green = "#4BA33D",
        GreenInk = "#2F7D33",
        Blue = "#216B8A",
        Red = "#DD4632",
        Glass = "#7FD0D8",
        Shade = "#04141F";

    public static readonly Gradient Paper = new("#FFFAEC", "#FFF6E2", "#F7E7C6", .45f),
        DarkPanel = new("#1B5B77", "#124460", "#0D3248", .4f);
}

/// <summary>
/// The painted face of a button, meter, ribbon or plank: its colours from top to bottom, the lip below it, and what is written on it.
/// </summary>
public sealed record Face(Gradient Colours, Colour Lip, Colour Ink, bool WritesWithShadow = true)
{
    public static readonly Face
        // The one main action.
        Orange = new(new Gradient("#FFAA42", "#F98529", "#F26B1D", .55f), "#AE400C", Palette.Cream),
        // All other actions.
        Blue = new(new Gradient("#469DBA", "#2F82A1", "#216B8A", .55f), "#0C3A52", Palette.Cream),
        // Done, claim, add.
        Green = new(new Gradient("#94D35E", "#68B94B", "#4BA33D", .55f), "#2A6A2C", Palette.Cream),
        // Close, warn, badges.
        Red = new(new Gradient("#FF8463", "#EE6047", "#DD4632", .55f), "#8E2518", Palette.Cream),
        // Rewards and records.
        Gold = new(new Gradient("#FFE07A", "#FCC84A", "#F7B125"), "#A9690F", "#5A3506", false),
        Cream = new(Palette.Paper, Palette.CreamEdge, Palette.Ink, false),
        // Titles only.
        Wood = new(new Gradient("#C58A55", "#B1733F", "#955A2E", .45f), "#5C3416", Palette.Cream),
        Grey = new(new Gradient("#9DB0B8", "#7C929C"), "#566B75", "#E4EBEE");
}
