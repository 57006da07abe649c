/*
 * Shows the name and icon of a board's species and passes itself to the callback when pressed, so
 * that the dialog can read the board and the name from it.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The button that leads to the board of one species.</summary>
public sealed class LeaderboardsDialogFishCell : ListButton
{
    readonly Picture icon = new() { Size = new(164, 76) };
    readonly Text label = MakeLine(26, TextAlign.Center);

    public LeaderboardsDialogFishCell(EvaluatedLeaderboard board, Action<LeaderboardsDialogFishCell> chosen)
        : base(Face.Cream)
    {
        Leaderboard = board;
        Ground = Palette.PictureCell;
        Pressed = () => chosen(this);
        label.Width = 168;
        Children.Add(new Column(0) { icon, label });
        var fish = VeveduZoz.Instance.Fish.Get(board.Fish);
        // A species that is not found keeps its button, and the dialog's heading then reads
        // "Heaviest ???".
        label.Value = fish?.Name ?? "???";
        fish?.LoadOverrideIcon(icon);
    }

    public EvaluatedLeaderboard Leaderboard { get; }
    public string FishName => label.Value;
}
