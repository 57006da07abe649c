namespace Halvik;

/// <summary>A cast that ends badly: it costs gear, the player is told why, and may cast again.</summary>
public sealed class LakeLosses(LakeController lake)
{
    Game Game => lake.Game;
    SaveGame SaveGame => lake.SaveGame;

    public void FishEscaped(FishEntry fish, LineTrouble trouble)
    {
        Game.UpdateInventoryForEscapedFish();
        var player = Game.Player;
        var left = SaveGame.Inventory.OwnAny(player.SelectedLine!.ID) ? "some" : "the last";
        lake.ResetToFirstPhase(
            GameFishingEndReason.LineSnapped,
            $"The fish escaped with your {player.SelectedLure!.Name} and {left} of your {player.SelectedLine.Name}.\n\n"
                + $"{Describe(fish)} {Explain(trouble)}"
        );
    }

    /// <summary>Tells which fish it was, so that the player wants it back.</summary>
    static string Describe(FishEntry fish)
    {
        var size = fish.Size.FishLevel switch
        {
            FishSize.Level.Legendary => "legendary ",
            FishSize.Level.Monster => "monster ",
            _ => "",
        };
        var weight = Units.GetWeightString(fish.ReferenceFish!.Weight[fish], 1, 1, includeUnit: true);
        return $"That was {weight} of {size}{fish.ReferenceFish.Name}.";
    }

    /// <summary>Tells what broke the line, and what to do next time.</summary>
    public static string Explain(LineTrouble trouble) =>
        trouble switch
        {
            LineTrouble.MissedDarts => "Its darts broke the line: get the reel to its side in time, and when you miss, let go at once.",
            LineTrouble.PulledAgainstDart =>
                "It darted while you pulled the other way: follow it to its side, and when it gets past you, let go at once.",
            LineTrouble.FishBehindBoat => "It got behind the boat, where no line holds.",
            _ => "The line was tight for too long: let go as soon as the ring turns red.",
        };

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
