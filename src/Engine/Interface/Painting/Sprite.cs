using System.Numerics;

namespace Vantor.Engine.Interface.Painting;

/// Where the pixels of a sprite are. Slots 0 and up are atlas pages; the last one holds an outside texture.
readonly record struct SpriteSource(Vector4 Uv, float Slot, int Width, int Height, uint OutsideTexture = 0)
{
    public const float OutsideSlot = Atlas.MostPages;
}
