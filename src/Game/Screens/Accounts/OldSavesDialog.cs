/*
 * Lets players go back to games that were replaced. Show lists the stored games, Initialize fills
 * the rows, and a pressed row goes through Choose, which asks for confirmation, to GoBackTo, which
 * loads the record. OfferCopyOfLostGame takes the same last step from a coroutine, when the stored
 * game was damaged. SaveSummary supplies the date, level, player and currency shown in the rows
 * and questions.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>Lists earlier games that were replaced, and restores them.</summary>
public sealed class OldSavesDialog : Dialog
{
    public const string Template = "OldSavesDialog";
    const int MostRowsInView = 6;

    readonly ScrollView rows = new(new Column(OldSaveRow.RowGap) { Align = Align.Stretch, Pack = Align.Start });

    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    public static SceneObject Build()
    {
        var dialog = new OldSavesDialog();
        return dialog.OnCard(
            Template,
            "Old games",
            "Choose a game to go back to it. The one you play now will be kept here.",
            closed: dialog.Dismiss,
            width: 1240,
            content: [dialog.rows]
        );
    }

    public static void Show()
    {
        // Listed before the dialog is queued, so an empty list gives an alert and no empty dialog.
        var saves = OldSave.List();
        if (saves.Length == 0)
            Messages.QueueAlert("No game of yours has been replaced yet.", "Old games");
        else
            Messages.QueueMessage(new PrefabDialogMessage(Template, made => made.Require<OldSavesDialog>().Initialize(saves)));
    }

    /// <summary>
    /// Must be called once the dialog is made, since Build leaves the list empty.
    /// </summary>
    public void Initialize(IReadOnlyCollection<OldSave> saves)
    {
        // The list grows with its rows up to six, then scrolls. Three games give 3 * (92 + 10) =
        // 306, and eight give 6 * 102 = 612.
        rows.Height = Math.Min(saves.Count, MostRowsInView) * (OldSaveRow.RowHeight + OldSaveRow.RowGap);
        rows.Content.Fill(saves, static () => new OldSaveRow(), (row, save) => row.Show(save, () => Choose(save)));
    }

    void Choose(OldSave save)
    {
        // Closes the list first. Answering No to the question below therefore goes back to the
        // game, not to the list.
        Dismiss();
        var (summary, current) = (SaveSummary.Of(save.Data), HalvikSaveManager.Instance!.CurrentSaveGame);
        // Warns of what the choice means for the cloud. A signed-in player who picks a game with
        // another SaveID is told that it replaces theirs everywhere. A player without an account
        // name who picks a game that has an owner is told that it stays local. The rest get no
        // warning, such as an earlier copy of the signed-in player's own game, which has the same
        // SaveID.
        var inTheCloud = (current.Identity.IdentityName, save.Data.Identity.Record.IdentityName) switch
        {
            // A guest's game, for one, would belong to the account that has signed in since.
            ({ Length: > 0 } player, _) when save.Data.Game.Record.SaveID != current.GameData.SaveID =>
                $"<br>It takes the place of {Text.AsWritten(player)}'s game on all computers. To keep both, press \"Switch Account\" first.",
            (null or "", { Length: > 0 } owner) =>
                $"<br>It stays on this computer until you sign in as {Text.AsWritten(owner)}, under \"Switch Account\".",
            _ => "",
        };
        Messages.QueueMessage(
            $"Go back to the game of {summary.SavedDate} ({Text.AsWritten(summary.Player)})?{inTheCloud}",
            "Old games",
            answer =>
            {
                if (answer.Result == DialogResult.Yes)
                    GoBackTo(save);
            },
            "Yes",
            "No"
        );
    }

    static void GoBackTo(OldSave save)
    {
        // The load may be refused because the game belongs to another account; that code is
        // explained to the player here.
        var error = HalvikSaveManager.Instance!.LoadRecoveryData(save.Record, forSupport: true);
        if (error.Code == ErrorCode.InvalidUser)
            Messages.QueueAlert(error.ExplainOwner(), "Wrong Account");
    }

    /// <summary>Offers the newest copy when the stored game could not be read, before a new one begins.</summary>
    public static IEnumerator OfferCopyOfLostGame(HalvikSaveManager saves, OldSave copy)
    {
        var summary = SaveSummary.Of(copy.Data);
        // Null means that there is no answer yet; any reply, even a dismissal, ends the wait
        // below.
        DialogResult? answer = null;
        var question = MessageQueueManager.Instance.SystemMessages.QueueMessage(
            $"Your saved game is damaged. The newest copy is from {summary.SavedDate}, at level {summary.Level}. Do you want to go on from it?",
            "Error Loading Game",
            reply => answer = reply.Result,
            "Yes",
            "New game"
        );
        // In an iterator, the finally block also runs when the coroutine is disposed of during the
        // wait, which is how an unanswered question gets removed.
        try
        {
            while (answer == null)
                yield return null;
        }
        finally
        {
            // The cloud may bring the game back before there is an answer. The start then begins anew, and this one ends.
            if (answer == null)
                MessageQueueManager.Instance.SystemMessages.Remove(question, DialogResult.Dismissed);
        }
        // Cleared after Yes and No alike, so the copy is not offered again. A start that is cut
        // short during the wait does not get here, and the copy stays for the next one.
        saves.Store.CopyOfLostGame = null;
        if (answer != DialogResult.Yes)
            yield break;
        GoBackTo(copy);
        // Holds the caller until the recovery is through, so that it does not go on while the old
        // game is still being loaded.
        while (saves.Recovery.IsWaiting)
            yield return null;
    }
}

/// <summary>The row of an old game, with the facts by which players tell them apart.</summary>
public sealed class OldSaveRow : ListButton
{
    /// <summary>
    /// OldSavesDialog computes the height of its list from these two, so they must match the real
    /// layout.
    /// </summary>
    public const float RowHeight = 92,
        RowGap = 10;

    /// <summary>
    /// Fixed widths keep the columns in line from row to row; long texts shrink instead of
    /// wrapping, which keeps the row height.
    /// </summary>
    readonly Text date = MakeLine(32, 400),
        player = new Note("", 26)
        {
            Width = 400,
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        },
        level = MakeLine(34, 170),
        currency = MakeLine(32, 400);

    public OldSaveRow()
    {
        (Height, LabelSize) = (RowHeight, RowHeight / 2);
        Children.Add([new Column(0) { Align = Align.Start, Children = { date, player } }, level, currency, new Picture(Icons.Refresh, 44)]);
    }

    static Text MakeLine(float size, float width) =>
        new("", size)
        {
            Width = width,
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };

    /// <summary>
    /// Sets the action and every text that differs between games, so a row can be filled again
    /// without keeping anything of the game before.
    /// </summary>
    public void Show(OldSave save, Action chosen)
    {
        var summary = SaveSummary.Of(save.Data);
        (Pressed, date.Value, player.Value) = (chosen, summary.SavedDate, Text.AsWritten(summary.Player));
        (level.Value, currency.Value) = ($"Level {summary.Level}", summary.Currency);
    }
}
