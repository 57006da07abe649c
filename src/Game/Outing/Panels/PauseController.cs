using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The panel that is shown while the fishing is paused.</summary>
public sealed class PauseController : Card
{
    readonly LakeController lake;
    readonly LurePatternDisplayer pattern = new();
    readonly Column patternPanel = new(14);
    readonly ChallengeDisplayer challenge;
    readonly Text lureName = new("", 36);

    public PauseController(LakeController lake)
        : base("Paused")
    {
        this.lake = lake;
        At = Place.Center();
        Width = 940;
        Shown = false;
        Name = "Pause";
        Children.Add(new Sentence($"{lake.Game.Location.Name}, {lake.Game.Lake.Name}"));
        Children.Add(challenge = new ChallengeDisplayer(760) { Outing = lake.Game });
        patternPanel.Children.Add(lureName);
        patternPanel.Children.Add(pattern);
        Children.Add(patternPanel);
        Children.Add(
            new Row(28)
            {
                new Button("Leave", Face.Blue, Icons.Exit, lake.Exit.Leave),
                new Button("Resume", Face.Orange, Icons.Hook, Resume),
            }
        );
    }

    void Resume() => lake.Input.Get<PausedPhase>()!.Unpause();

    /// <summary>
    /// Shows the panel. The lure's pattern is left out during a fight, and until the player has had the lesson about patterns.
    /// </summary>
    public void Show()
    {
        var lure = lake.Game.Player.SelectedLure;
        patternPanel.Shown =
            lure != null && lake.Input.PreviousPhase is not FightingPhase && lake.SaveGame.Tutorials.HasSeenTutorial(Tutorial.Jigging);
        if (patternPanel.Shown)
        {
            lureName.Value = $"Jig pattern of the {lure!.Name}";
            pattern.SetLure(lake.SaveGame, lure);
        }
        challenge.SetOuting(lake.Game);
        // Practice with lent gear counts for no challenge.
        challenge.Shown &= !lake.Game.IsGearLent;
        Shown = true;
    }
}
