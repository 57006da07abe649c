using System.Numerics;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// <summary>Where the pixels of a sprite are. The slot is a page of the atlas, or stands for an outside texture.</summary>
readonly record struct SpriteSource(Vector4 Uv, float Slot, int Width, int Height, Texture? Outside = null)
{
    public const float OutsideSlot = Atlas.MostPages;
}
