using Vantor.Engine;
using Vantor.Engine.Graphics;

/// How the player's angler looks: the person and the colours that they chose, with the badges of their sponsors.
public static class PlayerLook
{
    public static string Template(SaveGame save) => Template(save.GameData.Player.Character);

    public static string Template(PlayerData.PlayerCharacterType character) =>
        character == PlayerData.PlayerCharacterType.HumanFemale ? "FishingGal" : "FishingGuy";

    /// Painted beside the game's frames, save in stepped runs, which repeat exactly.
    public static Task<Texture> PaintClothes(SaveGame save)
    {
        var body = AnglerModel.Bodies[Template(save)];
        var look = Math.Max(0, (int)save.GameData.Player.SkinColor);
        var badges = VeveduZoz
            .Instance.Inventory.GetItems<Sponsorship>()
            .Where(sponsor => save.Inventory.OwnAny(sponsor.ID))
            .Select(sponsor => sponsor.IconResource ?? "")
            .ToArray();
        return Clock.IsStepped ? Task.FromResult(Wardrobe.Paint(body, look, badges)) : Task.Run(() => Wardrobe.Paint(body, look, badges));
    }
}
