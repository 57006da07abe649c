using Vantor.Engine;

namespace Halvik;

/// <summary>How an angler takes hold of a catch.</summary>
public enum CatchHold
{
    /// <summary>A small one lies in the right hand.</summary>
    InHand,

    /// <summary>A large one lies across both arms.</summary>
    OnArms,

    /// <summary>A giant stays in the water, along the boat, with its head held up by the line.</summary>
    Alongside,
}

/// <summary>How large a catch is shown, and how it is held because of that.</summary>
public readonly record struct CatchSize(float Inches, float Pounds, bool Flat = false)
{
    /// <summary>
    /// The greatest length in metres of a catch that is held in one hand and of one on both arms, and the greatest weight on
    /// both arms in pounds.
    /// </summary>
    const float LongestInHand = .60f,
        LongestOnArms = 1.62f,
        HeaviestOnArms = 100;

    /// <summary>The greatest length of a flatfish on both arms, whose flank would hide the face of whoever holds it.</summary>
    const float LongestFlatOnArms = 1.2f;

    /// <summary>The length in inches from which on few are held on the arms.</summary>
    const float ShortestGiant = 64;

    public static CatchSize Of(FishEntry caught) =>
        new(
            caught.ReferenceFish!.Length[caught],
            caught.ReferenceFish.Weight[caught],
            FishBodies.FindTemplate(caught.ReferenceFish.ResourceName)?.Flat ?? false
        );

    /// <summary>
    /// Metres from nose to tail as drawn. Dwarfs gain a little, and one that lies beside the boat looks as large as it felt.
    /// </summary>
    public float Length => LiftedLength * (Hold == CatchHold.Alongside ? 1.2f : 1);

    float LiftedLength => 1.08f * MathF.Pow(Inches * .0254f, .78f);

    /// <summary>
    /// The share of the picture's width from nose to tail. It grows with the length, however near the camera could come to a small
    /// one, and grows less than the length, or a giant would leave nothing to see of a perch. Among giants it grows faster, so that
    /// one tells them apart, up to the greatest that the picture has room for.
    /// </summary>
    public float ShareOfPicture =>
        .195f + .065f * MathF.Log(MathF.Max(1, Inches / 6)) + .09f * MathF.Log(MathF.Max(1, Inches / ShortestGiant));

    /// <summary>How heavy the catch is: 0 for one to cheer about, 1 for one that can hardly be held.</summary>
    public float Burden => Maths.InverseLerp(8, 80, Pounds);

    public CatchHold Hold =>
        LiftedLength <= LongestInHand ? CatchHold.InHand
        : LiftedLength <= (Flat ? LongestFlatOnArms : LongestOnArms) && Pounds <= HeaviestOnArms ? CatchHold.OnArms
        : CatchHold.Alongside;
}
