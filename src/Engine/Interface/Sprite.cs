using System.Numerics;
using SkiaSharp;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A picture that widgets show. Drawn art is sharp at any size; see `Art`.</summary>
public abstract class Sprite
{
    public abstract string Name { get; }

    /// <summary>The size of the sprite in units when nobody gives it another one.</summary>
    public abstract Vector2 Size { get; }

    /// <summary>Drawn in one colour that the widget chooses.</summary>
    public virtual bool IsOneColour => false;

    /// <summary>Finds what is to be drawn. False when there is nothing, or nothing yet.</summary>
    internal abstract bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource source);

    /// <summary>Asks for a picture that is otherwise made when it is first painted. True once it can be shown at once.</summary>
    public virtual bool MakeReady() => true;

    /// <summary>Shows a picture that was taken or loaded.</summary>
    public static Sprite Of(string name, Graphics.Bitmap picture) => new PhotoSprite(name, picture);

    /// <summary>Shows a PNG or JPEG file, which is read when it is first drawn.</summary>
    public static Sprite OfFile(string path, Vector2 size) =>
        new EncodedSprite(Path.GetFileName(path), () => SKImage.FromEncodedData(path), size);

    /// <summary>The same for the bytes of such a file.</summary>
    public static Sprite OfEncoded(string name, byte[] file, Vector2 size) =>
        new EncodedSprite(name, () => SKImage.FromEncodedData(file), size);

    /// <summary>Rendered when first painted: `prepare` runs on a worker thread, and the function it returns on the main one.</summary>
    public static Sprite Of(string name, Vector2 size, Func<Func<Graphics.Bitmap>> prepare) => new LateSprite(name, size, prepare);

    /// <summary>Shows what is drawn into a texture, its colours multiplied by alpha. Each one costs a draw call.</summary>
    public static Sprite Of(string name, Graphics.Texture texture) => new TextureSprite(name, texture);

    /// <summary>A ready-made sprite of the art folder by its name there.</summary>
    public static implicit operator Sprite(string name) => Art.Get(name);
}
