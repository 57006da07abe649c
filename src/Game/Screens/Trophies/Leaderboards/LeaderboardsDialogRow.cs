/*
 * Shows one score as rank, picture, name, lure and value. The constructor lays out an empty row,
 * and Initialize fills it; that can happen repeatedly, as with the dialog's copy of the player's
 * own row. The row disposes of its score when the next one replaces it or when the row is
 * destroyed. The type of the board decides how the value is written and whether a lure and a unit
 * are shown.
 */
using System.Globalization;
using Vantor;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>One angler on a board. The first place is golden, the player's own row framed.</summary>
public sealed class LeaderboardsDialogRow : ListButton
{
    readonly Text rank = new("", 42) { Width = 60, Wrap = false },
        anglerName = MakeLine(36),
        value = new("", 42) { Wrap = false },
        weightUnit = new("", 28, Font.Bold) { Width = 42, Wrap = false };
    readonly Picture profile = new() { Size = new(62) },
        lureIcon = new() { Size = new(96, 60) };

    public LeaderboardsDialogRow(Action<LeaderboardsDialogRow> pressed)
        : base(Face.Cream)
    {
        (Height, Pressed, anglerName.Grow) = (78, () => pressed(this), 1);
        Children.Add([
            rank,
            new Inset
            {
                Colour = Palette.Lake,
                Padding = 2,
                Radius = 12,
                Children = { profile },
            },
            anglerName,
            lureIcon,
            value,
            weightUnit,
            new Row { Width = 0 },
        ]);
    }

    public LeaderboardScore? CurrentScore { get; private set; }

    /// <summary>The score as it is written, with its unit if it has one.</summary>
    public string ScoreText => weightUnit.Shown ? $"{value.Value} {weightUnit.Value}" : value.Value;

    public void Initialize(LeaderboardScore score, GameLeaderboards.LeaderboardType type)
    {
        // Has to come before the assignment, after which the row no longer holds the former score.
        CurrentScore?.Dispose();
        CurrentScore = score;
        Ground = score.Rank == 1 ? Face.Gold.Colours : (Gradient)Palette.PaperCell.WithAlpha(.75f);
        IsChosen = score.PlayerID == GameServices.PlayerID;
        (rank.Value, anglerName.Value) = (score.DisplayRank, Text.AsWritten(score.DisplayName));
        score.GetAvatar(profile.Await());

        // Points and counts are grouped in the manner of the current culture, 12345 becoming
        // 12,345 in American English. Any other type is treated as a weight, written without its
        // unit because that has a text of its own.
        value.Value = type switch
        {
            GameLeaderboards.LeaderboardType.TournamentPoints => $"` {((int)score.Value).ToString("N0", CultureInfo.CurrentCulture)}",
            GameLeaderboards.LeaderboardType.FishCount => score.Value.ToString("N0", CultureInfo.CurrentCulture),
            _ => Units.GetWeightString(GameLeaderboards.GetScoreAsWeightInPounds(score.Value), 4, 4, includeUnit: false),
        };
        weightUnit.Value = Units.Imperial ? "lbs" : "kg";
        weightUnit.Shown = lureIcon.Shown = type == GameLeaderboards.LeaderboardType.FishWeight;
        // Cleared first, because the row may still show the lure of an earlier score and the new
        // one may name none.
        lureIcon.Sprite = null;
        if (lureIcon.Shown)
            new GameLeaderboards.ScoreMetadata(score.Metadata).Lure?.LoadIcon(lureIcon);
    }

    protected override void OnDestroy() => CurrentScore?.Dispose();
}
