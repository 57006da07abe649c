using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Vantor.Engine;

namespace Vantor;

/// <summary>
/// One of the house's own anglers, who keep a lone player company on boards and in tournaments.
/// `Character` and `Skin` are the numbers that a player's record has for a look. `BestSize` counts the sizes of fish from 0 to 4:
/// 2.5 is a monster of scale 0.5. Nobody ever lands anything larger than their best.
/// </summary>
public sealed record HouseAngler(string Name, int Level, int Character, int Skin, string BestFish, float BestSize, string FavouriteLake)
{
    public const float GreatestSize = 4;

    /// <summary>The mark behind the names of house anglers, so that nobody takes them for people.</summary>
    public const string Mark = "(Zaz's crew)";

    static readonly Lazy<HouseAngler[]> Records = new(static () =>
        [.. ContentJson.Read<HouseAngler[]>("platform", "house-anglers.json").OrderBy(static angler => angler.BestSize)]
    );

    /// <summary>All house anglers, the weakest first.</summary>
    public static IReadOnlyList<HouseAngler> All => Records.Value;

    public string ID { get; } = "house:" + Name;

    /// <summary>The name that players are shown.</summary>
    public string MarkedName => $"{Name} {Mark}";

    /// <summary>How good the angler is, 0..1.</summary>
    public float Skill => BestSize / GreatestSize;

    /// <summary>A number in 0..1 that is the same for this angler and occasion on every machine.</summary>
    public float Draw(string occasion) =>
        BinaryPrimitives.ReadUInt16BigEndian(SHA256.HashData(Encoding.UTF8.GetBytes($"{Name}/{occasion}"))) / 65536f;
}
