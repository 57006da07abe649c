using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// The wind of a place. Plants bend with it.
public sealed class WindSettings : Component
{
    /// How far plants lean across and along the view, how fast gusts come, and how much those add.
    public Vector4 Strength { get; set; } = new(.4f, .04f, .4f, .5f);

    protected override void OnEnable() => ResetStrength();

    /// Makes a changed strength felt.
    public void ResetStrength()
    {
        if (IsRunning)
            SceneLight.Wind = Strength;
    }
}
