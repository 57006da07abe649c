using System.Numerics;

namespace Halvik;

public enum HairStyle
{
    Short,
    Ponytail,
}

public enum HatStyle
{
    Straw,
    Bucket,
}

/// <summary>How a person looks: a record in content/people.</summary>
public sealed record AnglerBody
{
    public string Id { get; init; } = "";
    public float Height { get; init; } = 1.75f;

    /// <summary>The width of the shoulders, compared with an average build.</summary>
    public float Shoulders { get; init; } = 1;
    public float Waist { get; init; } = 1;
    public float Hips { get; init; } = 1;
    public Vector3 Skin { get; init; }
    public Vector3 Hair { get; init; }
    public Vector3 Eyes { get; init; }

    /// <summary>How much stubble the face has, 0 to 1.</summary>
    public float Beard { get; init; }
    public HairStyle HairStyle { get; init; }
    public HatStyle Hat { get; init; }

    /// <summary>The outfits in the order of `PlayerSkinColor`, from `White` on.</summary>
    public Outfit[] Outfits { get; init; } = [];
}

public sealed record Outfit
{
    /// <summary>The colour of the skin in this outfit; null for the body's own.</summary>
    public Vector3? Skin { get; init; }
    public Vector3? Hair { get; init; }
    public Vector3? Eyes { get; init; }
    public Vector3 Shirt { get; init; }
    public Vector3 Vest { get; init; }
    public Vector3 Trim { get; init; }
    public Vector3 Trousers { get; init; }
    public Vector3 Hat { get; init; }
    public Vector3 Band { get; init; }
}
