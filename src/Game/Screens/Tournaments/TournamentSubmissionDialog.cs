/*
 * Collects the name, email and country of a player who may win a prize, and keeps them in the save
 * game for the next time. Show opens the card that Build lays out, and Initialize fills it with
 * the stored entries. Yes checks the entries in turn and asks for the first one that is missing.
 * When all are there, Send stores them, uploads them if there is a tournament, and only then gives
 * the answer Yes, on which Show's callback runs `submitted`.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Asks where a real prize should go, before the score is submitted.</summary>
public sealed class TournamentSubmissionDialog : StaticDialog
{
    public const string Template = "TournamentSubmissionDialog";
    /// <summary>
    /// Both the label of the button and the mark that nothing is chosen: Choose and Yes compare
    /// names with it, so no entry of Countries may have this text.
    /// </summary>
    const string NoCountry = "Country (Select One)",
        HomeCountry = "United States";
    const string ShippingNotice =
        "Thanks for playing! You're welcome to play and earn in-game prizes, but please note that we cannot ship physical goods outside the United States.";
    const int LongestEntry = 100;

    /// <summary>
    /// The list is split at commas, so no name may contain one. The first entry is built from
    /// HomeCountry, which keeps it equal to what Send compares with.
    /// </summary>
    static readonly string[] Countries = (
        $"{HomeCountry},Argentina,Australia,Austria,Belgium,Brazil,Canada,Chile,China,Czechia,Denmark,Finland,France,Germany,India,Ireland,"
        + "Italy,Japan,Mexico,Netherlands,New Zealand,Norway,Poland,Portugal,South Africa,South Korea,Spain,Sweden,Switzerland,United Kingdom,Other"
    ).Split(',');

    /// <summary>
    /// Its label is the only place where the chosen country is held until Send.
    /// </summary>
    readonly Button country;
    readonly ScrollView countries = new(new Grid(3, 8) { CellSize = new(288, 56) }) { Height = 220, Shown = false };
    SaveGame saveGame = null!;
    /// <summary>
    /// Null when the entries are only to be stored, and then Send uploads nothing.
    /// </summary>
    HalvikTournament? tournament;

    TournamentSubmissionDialog() =>
        country = new Button(NoCountry, Face.Cream, Icons.Globe, ToggleCountries) { Name = "Country", Height = 72 };

    public TextField InputName { get; } = new("Your name", LongestEntry) { Name = "Name", Width = DialogCard.Width - 96 };
    public TextField InputEmail { get; } = new("Your email", LongestEntry) { Name = "Email", Width = DialogCard.Width - 96 };

    static MessageQueueManager Messages => MessageQueueManager.Instance;

    /// <summary>
    /// Closing the card leads to Cancel, which skips the checks; "Submit" leads through the
    /// override of Yes.
    /// </summary>
    public static SceneObject Build()
    {
        var dialog = new TournamentSubmissionDialog();
        return dialog.OnCard(
            Template,
            "If you win",
            "Tell us how to reach you about your prize.",
            closed: dialog.Cancel,
            content:
            [
                new Column(18)
                {
                    Align = Align.Stretch,
                    Children = { dialog.InputName, dialog.InputEmail, dialog.country, dialog.countries },
                },
            ],
            buttons: [new Button("Submit", Face.Orange, pressed: dialog.Yes)]
        );
    }

    /// <summary>Opens the dialog. Without a tournament the entries are only stored.</summary>
    public static void Show(SaveGame saveGame, HalvikTournament? tournament = null, Action? submitted = null) =>
        Open<TournamentSubmissionDialog>(
            Template,
            dialog =>
            {
                dialog.Initialize(saveGame, tournament);
                // Any result but Yes invokes nothing, so a caller that submits a score here does
                // not do so when the player backs out.
                dialog.Callback = (_, result) => (result == DialogResult.Yes ? submitted : null)?.Invoke();
            }
        );

    public void Initialize(SaveGame saveGame, HalvikTournament? tournament)
    {
        (this.saveGame, this.tournament) = (saveGame, tournament);
        // Entries never stored are null and become empty text, which is what Yes tests for.
        var player = saveGame.GameData.Player;
        (InputName.Value, InputEmail.Value) = (player.TournamentName ?? "", player.TournamentEmail ?? "");
        countries.Content.Fill(Countries, name => new ListButton(label: name) { LabelSize = 30, Pressed = () => Choose(name) });
        // Goes through Choose, so a missing country gets the pale placeholder look, and the list
        // starts closed.
        Choose(string.IsNullOrEmpty(player.TournamentCountry) ? NoCountry : player.TournamentCountry);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.Add(new GoesWithTheSave());
    }

    void ToggleCountries() => countries.Shown = !countries.Shown;

    /// <summary>
    /// Sets label, look and list together; the last value closes the list after a choice. The
    /// `with` makes a changed copy, so Face.Cream itself keeps its ink for other buttons.
    /// </summary>
    void Choose(string name) =>
        (country.Label, country.Face, countries.Shown) = (
            name,
            name == NoCountry ? Face.Cream with { Ink = Palette.InkNote } : Face.Cream,
            false
        );

    /// <summary>
    /// Gives its verdict by emptying the field, so Yes can treat a malformed address and a missing
    /// one as the same case.
    /// </summary>
    public void ValidateEmail()
    {
        if (!PrizeContact.IsEmail(InputEmail.Value))
            InputEmail.Value = "";
    }

    /// <summary>
    /// Asks for one thing at a time, in the order of the card. Each failed check leaves the dialog
    /// open, and the next press starts again from the name.
    /// </summary>
    public override void Yes()
    {
        if (InputName.Value == "")
        {
            Ask("Please enter your name to continue", "Name Missing", InputName);
            return;
        }
        ValidateEmail();
        if (InputEmail.Value == "")
            Ask("Please enter a valid email to continue", "Email Missing", InputEmail);
        else if (country.Label == NoCountry)
            Ask("Please enter your country to continue", "Country Missing", null);
        else
            Send(new(InputName.Value, InputEmail.Value, country.Label));
    }

    /// <summary>
    /// The field is null for the country, which is chosen from a list and has nothing to type in.
    /// </summary>
    static void Ask(string message, string title, TextField? field) =>
        Messages.SystemMessages.QueueAlert(message, title, callback: _ => field.OrNull()?.Focus());

    void Send(PrizeContact contact)
    {
        DialogFinished = true;
        // Stored before the upload is scheduled, so the entries are kept for the next time
        // whatever becomes of it.
        var player = saveGame.GameData.Player;
        (player.TournamentName, player.TournamentEmail, player.TournamentCountry) = contact;
        if (tournament != null)
            ThreadingUtil.Instance.RunLater(contact.Upload(saveGame, tournament.TournamentID));
        // Everything but an exact match with HomeCountry brings the notice, "Other" included. It
        // does not stop the submission.
        if (contact.Country != HomeCountry)
            Messages.GameMessages.QueueMessage(new DelayedDialogMessage(ShippingNotice, "Alert", "OK", null, null, delay: .5f));
        // Comes last, because this answer sets off the callback that may submit the score; by then
        // the contact is stored and its upload scheduled.
        base.Yes();
    }
}
