using System.Numerics;
using Vantor.Engine;

/// How an angler takes hold of a catch.
public enum CatchHold
{
    /// A small one lies in the right hand.
    InHand,

    /// A large one lies across both arms.
    OnArms,

    /// A giant stays in the water, along the boat, with its head held up by the line.
    Alongside,
}

/// How large a catch is shown, and how it is held because of that.
public readonly record struct CatchSize(float Inches, float Pounds)
{
    /// Metres; and the pounds above which nobody lifts one aboard.
    const float LongestInHand = .52f,
        LongestOnArms = 1.62f,
        HeaviestOnArms = 125;

    public static CatchSize Of(FishEntry caught) => new(caught.ReferenceFish!.Length[caught], caught.ReferenceFish.Weight[caught]);

    /// Metres from nose to tail as drawn. Dwarfs gain a little, and one that lies beside the boat looks as large as it felt.
    public float Length => LiftedLength * (Hold == CatchHold.Alongside ? 1.2f : 1);

    float LiftedLength => 1.08f * MathF.Pow(Inches * .0254f, .78f);

    /// 0 is a catch to cheer about, 1 one that can hardly be held.
    public float Burden => Maths.InverseLerp(8, 80, Pounds);

    public CatchHold Hold =>
        LiftedLength <= LongestInHand ? CatchHold.InHand
        : LiftedLength <= LongestOnArms && Pounds <= HeaviestOnArms ? CatchHold.OnArms
        : CatchHold.Alongside;
}
