/// <summary>A cast that ends badly: it costs gear, the player is told why, and may cast again.</summary>
public sealed class LakeLosses(LakeController lake)
{
    Game Game => lake.Game;
    SaveGame SaveGame => lake.SaveGame;

    public void FishEscaped()
    {
        Game.UpdateInventoryForEscapedFish();
        var player = Game.Player;
        var left = SaveGame.Inventory.OwnAny(player.SelectedLine!.ID) ? "some" : "the last";
        lake.ResetToFirstPhase(
            GameFishingEndReason.LineSnapped,
            $"The fish escaped with your {player.SelectedLure!.Name} and {left} of your {player.SelectedLine.Name}."
        );
    }

    public void FishSpatLine() =>
        lake.ResetToFirstPhase(GameFishingEndReason.LineSpit, "Looks like that fish got bored out there. You can't let it idle so long!");

    public void CutLine()
    {
        Game.UpdateInventoryForCutLine();
        lake.ResetToFirstPhase(GameFishingEndReason.LineCut, DescribeLastGear());
    }

    /// <summary>
    /// Tells which gear has run out. Null while lure and line are left, and for a player whom a lesson is still to tell of it.
    /// </summary>
    string? DescribeLastGear()
    {
        lake.ValidateEquipment(showMessage: false, out var noLure, out _, out _, out var noLine);
        var (lure, line) = (Game.Player.SelectedLure?.Name, Game.Player.SelectedLine?.Name);
        var (knowsLure, knowsLine) = (
            SaveGame.Tutorials.HasSeenTutorial(Tutorial.NeedLure),
            SaveGame.Tutorials.HasSeenTutorial(Tutorial.NeedLine)
        );
        return (noLure, noLine) switch
        {
            (true, true) when knowsLure && knowsLine => $"That was your last {lure} and all the {line} you had left went with it.",
            (false, true) when knowsLine => $"That was the last of your {line}.",
            (true, false) when knowsLure => $"That was your last {lure}.",
            _ => null,
        };
    }
}
