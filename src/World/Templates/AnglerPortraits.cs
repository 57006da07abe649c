using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Head and shoulders of each look, drawn in content/art/anglers in the colours of the figure's outfits.</summary>
public static class AnglerPortraits
{
    /// <summary>A look that does not exist counts as the nearest one.</summary>
    public static Sprite Of(PlayerData.PlayerCharacterType character, PlayerData.PlayerSkinColor skin) =>
        Art.Get($"anglers/{PlayerLook.Template(character)}{Math.Clamp((int)skin, 0, (int)PlayerData.PlayerSkinColor.Orange)}");
}
