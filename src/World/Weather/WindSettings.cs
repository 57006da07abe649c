using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The wind of a place. Plants bend with it.</summary>
public sealed class WindSettings : Component
{
    /// <summary>How far plants lean across and along the view, how fast gusts come, and how much those add.</summary>
    public Vector4 Strength { get; set; } = new(.4f, .04f, .4f, .5f);

    protected override void OnEnable() => ResetStrength();

    /// <summary>Applies a changed strength to the scene.</summary>
    public void ResetStrength()
    {
        if (IsRunning)
            SceneLight.Wind = Strength;
    }
}
