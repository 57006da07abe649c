using Vantor.Config.File;
using Vantor.Util;

namespace Halvik;

public sealed class Reel : InventoryItem
{
    const string LevelMark = " - ";

    /// <summary>How fast the reel pulls, in metres a second for each unit of force.</summary>
    public float Speed { get; }
    public float Force { get; }

    /// <summary>How fast the line's tension rises.</summary>
    public float LineTensionIncrease { get; }
    public float LineTensionDecrease { get; }
    public string Level { get; set; }

    public override bool UnlimitedUse => true;

    public Reel(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        Speed = source.Get("fightingSpeed", 5f);
        Force = source.Get("force", 5f);
        LineTensionIncrease = source.Get("lineTensionIncrease", 4.5f);
        LineTensionDecrease = source.Get("lineTensionDecrease", 5f);
        Level =
            source.GetText("Level") is { Length: > 0 } level ? level
            : Name?.IndexOf(LevelMark, StringComparison.Ordinal) is >= 0 and var at ? Name[(at + LevelMark.Length)..]
            : "";
    }

    static Reel? defaultReel;

    /// <summary>The reel that stands in where the catalogue has none.</summary>
    public static Reel DefaultReel =>
        defaultReel ??= new(
            new ObjectDictionary
            {
                ["id"] = "defaultReel",
                ["icon"] = "loadout_imagereel_placeholder",
                ["name"] = "Shift Reel",
            },
            0
        );
}
