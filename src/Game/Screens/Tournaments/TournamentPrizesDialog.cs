/*
 * Lists the prize groups of a tournament in a dialog. Show queues a message, and Initialize fills
 * the rows once the dialog has been made from its template. Pressing a prize that has a
 * description closes the dialog, shows the text as an alert and then calls Show again. The rows
 * are also used by the poster, which asks them to keep their prizes aligned.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>All that a tournament pays, from the best place down.</summary>
public sealed class TournamentPrizesDialog : Dialog
{
    public const string Template = "TournamentPrizesDialog";
    const int MostRowsInView = 6;

    readonly ScrollView rows = new(new Column(TournamentPrizeRow.RowGap) { Align = Align.Stretch, Pack = Align.Start });
    /// <summary>
    /// Kept for the presses, which come long after Initialize and need the descriptions.
    /// </summary>
    HalvikTournament tournament = null!;

    public static SceneObject Build()
    {
        var dialog = new TournamentPrizesDialog();
        return dialog.OnCard(Template, "Prizes", content: [dialog.rows], buttons: [new Button("OK", Face.Orange, pressed: dialog.Yes)]);
    }

    public static void Show(HalvikTournament tournament) =>
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            new PrefabDialogMessage(Template, made => made.Require<TournamentPrizesDialog>().Initialize(tournament))
        );

    public void Initialize(HalvikTournament shown)
    {
        tournament = shown;
        // Two groups make 2 * 76 = 152. From six groups on the height stays at 456 and the rest is
        // reached by scrolling.
        rows.Height = Math.Min(shown.Winnings.Length, MostRowsInView) * (TournamentPrizeRow.RowHeight + TournamentPrizeRow.RowGap);
        rows.Content.Fill(
            shown.Winnings,
            static () => new TournamentPrizeRow(),
            (row, group, place) =>
            {
                row.Initialize(group, place);
                (row.LeadsSomewhere, row.Pressed) = (shown.PrizeDescription(place) != "", () => DisplayCustomPrize(place));
            }
        );
    }

    /// <summary>`place` counts the prize groups from 0.</summary>
    public static string TitleOfPrize(int place, string placeDisplay) =>
        place == 0 ? "Grand Prize" : placeDisplay + (placeDisplay.Contains('%') ? " Will Earn" : " Place Prize");

    void DisplayCustomPrize(int place)
    {
        // Stops on null as well as on an empty text, so a press on a prize without a description
        // leaves the dialog open.
        if (tournament.PrizeDescription(place) is not { Length: > 0 } description)
            return;
        // Closes this dialog before the alert is queued; the callback brings the list back by
        // queueing a new one. "2nd" gives the title "2nd Place Prize" and "Top 10%" gives "Top 10%
        // Will Earn", but the first group is the "Grand Prize" whatever its text.
        Yes();
        MessageQueueManager.Instance.GameMessages.QueueAlert(
            Text.AsWritten(description),
            Text.AsWritten(TitleOfPrize(place, tournament.PlaceDisplay(place))),
            callback: _ => Show(tournament)
        );
    }
}

/// <summary>Some places with their medal, and what they win.</summary>
public sealed class TournamentPrizeRow : ListButton
{
    public const float RowHeight = 68,
        RowGap = 8;

    readonly Medal medal = new(54, Icons.Trophy);
    readonly Text title = new("", 34)
    {
        Grow = 1,
        Align = TextAlign.Left,
        Wrap = false,
        ShrinkToFit = true,
    };
    readonly AwardRow prizes;

    /// <summary>Makes a row. With `leastPrizes` a dash stands for each prize that is missing, so that rows line up.</summary>
    public TournamentPrizeRow(int leastPrizes = 0)
    {
        (Height, LabelSize, LeadsSomewhere) = (RowHeight, 24, false);
        prizes = new(36)
        {
            MostWidth = 400,
            LeastParts = leastPrizes,
            Even = 112,
        };
        Children.Add([
            medal,
            new Row(0) { Width = 4 },
            title.Configurable("PrizeTitle"),
            new Picture(null, 44) { Shown = false }.Configurable("PrizeImage"),
            prizes,
        ]);
    }

    /// <summary>`place` counts the prize groups from 0.</summary>
    public void Initialize(TeamPlayPrizeGroup group, int place)
    {
        // The medal follows the group, not the rank: with groups for 1st, 2nd to 5th and 6th to
        // 10th the medals are 1, 2 and 3.
        medal.Show(place + 1);
        // Words that begin with a digit keep their case, so "2nd place" becomes "2nd PLACE" and
        // not "2ND PLACE". The empty words that double spaces leave pass through unharmed.
        title.Value = Text.AsWritten(
            string.Join(
                ' ',
                group.Display.Split(' ').Select(static word => word is [>= '0' and <= '9', ..] ? word : word.ToUpperInvariant())
            )
        );
        prizes.Show(group.Prizes);
        ConfigurableUIComponent.ApplyAll(Object, group.GetViewConfiguration);
    }
}
