using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>How the player's angler looks: the person and the colours that they chose, with the badges of their sponsors.</summary>
public static class PlayerLook
{
    /// <summary>Sent when the player has left the appearance dialog, perhaps with another look.</summary>
    public const string ChosenNotification = "PlayerLookChosen";

    public static string Template(SaveGame save) => Template(save.GameData.Player.Character);

    public static string Template(PlayerData.PlayerCharacterType character) =>
        character == PlayerData.PlayerCharacterType.HumanFemale ? "FishingGal" : "FishingGuy";

    /// <summary>A routine of `owner` that hands over the figure's template and its clothes, unless it could not be built.</summary>
    public static IEnumerator Load(Component owner, SaveGame save, Action<Fisherman, Texture> arrived)
    {
        var (clothes, hasCome) = (PaintClothes(owner, save), false);
        SceneObject? template = null;
        GameTemplates.Load(Template(save), loaded => (template, hasCome) = (loaded, true));
        while (!hasCome || !clothes.IsDone)
            yield return null;
        if (template != null)
            arrived(template.Require<Fisherman>(), clothes.Result);
    }

    public static Job<Texture> PaintClothes(Component owner, SaveGame save)
    {
        var body = AnglerModel.Bodies[Template(save)];
        var look = Math.Max(0, (int)save.GameData.Player.SkinColor);
        var badges = Sponsorship
            .All.Where(sponsor => save.Inventory.OwnAny(sponsor.ID))
            .Select(sponsor => sponsor.IconResource ?? "")
            .ToArray();
        return owner.StartJob(() => Wardrobe.Paint(body, look, badges));
    }
}
