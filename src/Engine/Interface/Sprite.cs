using System.Numerics;
using SkiaSharp;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// A picture that widgets show. Drawn art is sharp at any size; see `Art`.
public abstract class Sprite
{
    public abstract string Name { get; }

    /// What it measures in units when nobody gives it a size.
    public abstract Vector2 Size { get; }

    /// Drawn in one colour that the widget chooses.
    public virtual bool IsOneColour => false;

    /// False when there is nothing to draw (yet).
    internal abstract bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource source);

    /// Shows a picture that was taken or loaded.
    public static Sprite Of(string name, Graphics.Bitmap picture) => new PhotoSprite(name, picture);

    /// Shows a PNG or JPEG file, which is read when it is first drawn.
    public static Sprite OfFile(string path, Vector2 size) =>
        new EncodedSprite(Path.GetFileName(path), () => SKImage.FromEncodedData(path), size);

    /// The same for the bytes of such a file.
    public static Sprite OfEncoded(string name, byte[] file, Vector2 size) =>
        new EncodedSprite(name, () => SKImage.FromEncodedData(file), size);

    /// Rendered when first painted: `prepare` runs on a worker thread, and the function it returns on the main one.
    public static Sprite Of(string name, Vector2 size, Func<Func<Graphics.Bitmap>> prepare) => new LateSprite(name, size, prepare);

    /// Shows what is drawn into a texture, its colours multiplied by alpha. Each one costs a draw call.
    public static Sprite Of(string name, Graphics.Texture texture) => new TextureSprite(name, texture);

    /// A ready-made sprite of the art folder by its name there.
    public static implicit operator Sprite(string name) => Art.Get(name);
}
