using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The steps of a lure's jig pattern, as far as the player has found them out.</summary>
public sealed class LurePatternDisplayer : Row
{
    readonly float size;

    public LurePatternDisplayer(float size = 84)
        : base(size * .14f) => this.size = size;

    public void SetLure(SaveGame saveGame, Lure lure)
    {
        var known = saveGame.GameData.Equipment.GetLureStepsDiscovered(lure.ID);
        this.Fill(
            lure.Pattern.Select((direction, step) => (direction, isKnown: step < known)),
            () => new JigTile(default, size: size),
            (tile, step) => (tile.Direction, tile.State) = (step.direction, step.isKnown ? JigTileState.Shown : JigTileState.Unknown)
        );
    }
}
