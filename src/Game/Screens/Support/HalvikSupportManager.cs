/*
 * Builds the game's support form and gathers the files that travel with a message. Build connects
 * the text fields to the values of the base class and the buttons to its handlers, so checking and
 * sending happen there. During a submission the base calls CreateAndAttachFilesToRequest, which
 * writes the save and logs to disk and adds their paths to the request. After a successful send, a
 * notification from the base empties the fields; a logout destroys the form.
 */
using System.Globalization;
using System.Text;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Support;
using Vantor.Util;

namespace Halvik;

/// <summary>This game's support form: its fields, and the files that go with a message.</summary>
public sealed class HalvikSupportManager : SupportManager
{
    /// <summary>
    /// Inside is 1264. The email and name fields share that less one gap, 1240, as 719.2 and 520.8,
    /// so together with the gap they are as wide as the message field.
    /// </summary>
    const float Width = 1360,
        Inside = Width - 96,
        Gap = 24;

    readonly TextField emailInput =
            new(HasReaders ? "Your email, if you'd like an answer" : "Your email (optional)")
            {
                Name = "Email",
                Size = new((Inside - Gap) * .58f, 80),
            },
        nameInput = new("Your name (optional)") { Name = "Sender", Size = new((Inside - Gap) * .42f, 80) },
        messageInput =
            new("What happened, or what would make the game better?")
            {
                Name = "Letter",
                ManyLines = true,
                Size = new(Inside, 390),
            };

    protected override string GameTitle => "Halvik® Fishing – Tide Haul";
    protected override string AppID => "halvik";
    protected override string AppVariationID => "Other";

    public static SceneObject Build()
    {
        var form = new HalvikSupportManager { DialogFinished = true };
        // Only the email is trimmed: the pattern that checks it allows no blanks, so a pasted
        // address with one at its end would be refused.
        form.emailInput.Changed = text => form.EmailValue = text.Trim();
        form.nameInput.Changed = text => form.NameValue = text;
        form.messageInput.Changed = text => form.MessageValue = text;
        var root = form.OnCard(
            HalvikInbox.SupportTemplate,
            HasReaders ? "Write to us" : "Report a problem",
            closed: form.CancelClicked,
            width: Width,
            content:
            [
                new Row(Gap) { form.emailInput, form.nameInput },
                form.messageInput,
                new Row(Gap)
                {
                    new Note(
                        ServerSettings.IsInsideTheGame
                            ? "It is kept on this computer, with your saved game and its logs."
                            : "Your saved game, its logs and this computer's id go with your message.",
                        30
                    )
                    {
                        Grow = 1,
                        Align = TextAlign.Left,
                    },
                    new Button("Privacy", Face.Cream, Icons.Lock, form.PrivacyPolicyClicked) { LabelSize = 32, Height = 68 },
                },
            ],
            buttons:
            [
                new Button(ServerSettings.IsInsideTheGame ? "Keep it" : "Send", Face.Orange, pressed: form.SubmitClicked) { Name = "Send" },
                new Button("Not now", Face.Blue, pressed: form.CancelClicked),
            ]
        );
        // The status box goes on the root after the card, so that it covers the whole form while a
        // message is sent.
        root.Add(form.Status.Object);
        return root;
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Finish posts this notification before it sets the stored values to null, so the visible
        // fields and the values are emptied in the same step.
        NotificationCenter.DefaultCenter.AddObserver(ClearFields, SubmissionSuccessfulNotification);
        NotificationCenter.DefaultCenter.AddObserver(GameReplaced, AbstractSaveManager.DataWillReloadNotification);
        messageInput.Focus();
    }

    /// <summary>The next player must not read an unsent letter. After a sync it is still the same player.</summary>
    void GameReplaced(Notification note)
    {
        if (note.UserInfo.Get(AbstractSaveManager.DataReloadReasonKey, 0) == AbstractSaveManager.DataReloadReasonLogout)
            Object.Destroy();
    }

    void ClearFields(Notification _) => emailInput.Value = nameInput.Value = messageInput.Value = "";

    /// <summary>
    /// Runs inside the try block of StartSubmission, so a file that cannot be written ends the
    /// submission with a message to the player instead of an unhandled exception.
    /// </summary>
    protected override AppSupportSubmitRequest CreateAndAttachFilesToRequest(AppSupportSubmitRequest request)
    {
        var game = HalvikSaveManager.Instance!.CurrentSaveGame;
        // The same bytes serve as the attachment and as the copy given to the transfer below, so
        // both hold the same state of the game.
        var record = Encoding.UTF8.GetBytes(SaveRecords.Write(game));
        Attach("saveData", record);
        // The current game is sent beside the spare copies, as it may be the broken one.
        if (game.HasNontrivialData())
            GameDataTransfer.Instance.TransferToServer(
                record,
                dontReplaceData: true,
                shortExpirationDate: false,
                sendRecoveryLink: false,
                null
            );
        // Each issue is written out as a deliverable file first, and only then is its path added
        // to the request.
        foreach (var issue in IssueManager.Instance.GetIssues())
        {
            IssueManager.Instance.CreateDeliverableFile(issue);
            request.AddAttachmentFile(IssueManager.Instance.GetDeliverableFilePath(issue));
        }
        // A null or empty log adds no attachment; the process id limits the collection to this run
        // of the game.
        if (NativeLogUtil.CollectLogMessages(Environment.ProcessId.ToString(CultureInfo.InvariantCulture)) is { Length: > 0 } log)
            Attach("nativeLogs.txt", Encoding.UTF8.GetBytes(log));
        return request;

        // Writes the content before its path is added. The names are fixed, so a later submission
        // overwrites the files of the one before instead of piling up copies.
        void Attach(string name, byte[] content)
        {
            File.WriteAllBytes(DataFolder.File(name), content);
            request.AddAttachmentFile(DataFolder.File(name));
        }
    }
}
