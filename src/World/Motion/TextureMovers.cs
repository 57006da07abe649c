using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Shows its textures one after the other, round and round.</summary>
public abstract class TextureCycle : Component
{
    public required Texture[] textures { get; init; }

    /// <summary>Seconds from one texture to the next.</summary>
    public float delay { get; init; } = .05f;
    public int textureCounter { get; private set; }

    protected override void OnCreate() => InvokeRepeating(CycleTextures, delay, delay);

    public void CycleTextures()
    {
        textureCounter = (textureCounter + 1) % textures.Length;
        Show(textures[textureCounter]);
    }

    protected abstract void Show(Texture texture);
}

/// <summary>Shows one picture after the other on the renderer of its object.</summary>
public sealed class surfaceUnder : TextureCycle
{
    protected override void Show(Texture texture) => Get<MeshRenderer>()!.Material.Set("picture", texture);
}

/// <summary>Lets the light on its object shine through one pattern after the other, as waves do.</summary>
public sealed class CausticCookie : TextureCycle
{
    protected override void Show(Texture texture) => Get<SunLight>()!.Cookie = texture;
}

/// <summary>Lets the texture on its object run down, as falling water does.</summary>
public sealed class @waterfall : Component
{
    MeshRenderer? rend;

    /// <summary>How fast the texture runs down, in heights of the picture a second.</summary>
    public float waterSpeed { get; init; } = .5f;

    protected override void OnCreate() => rend = Get<MeshRenderer>();

    protected override void OnUpdate() => rend!.Material.Set("pictureOffset", new Vector2(0, Clock.Time * waterSpeed));
}
