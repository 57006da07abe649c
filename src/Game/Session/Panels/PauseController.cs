/*
 * Builds the pause card, hidden at first, with the names of location and lake read once at
 * building, while PausedPhase is looked up only when the player presses to go on.
 */
using Vantor.Engine.Interface;

/// What one sees while the fishing is paused.
public sealed class PauseController : Card
{
    public PauseController(LakeController lake) : base("Paused")
    {
        (At, Width, Shown) = (Place.Centre(), 760, false);
        Children.Add(new Sentence($"{lake.Game.Location.Name}, {lake.Game.Lake.Name}"));
        Children.Add(new Row(28)
        {
            new Button("Leave", Face.Blue, Icons.Exit, lake.Leave),
            new Button("Keep fishing", Face.Orange, Icons.Hook, () => lake.Input.Get<PausedPhase>()!.Unpause()) { Name = "Resume" },
        });
    }
}
