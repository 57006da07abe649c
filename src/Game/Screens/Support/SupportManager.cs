/*
 * Checks, sends and follows up a player's message, while a subclass supplies the fields, the
 * game's names and the attachments. SubmitClicked validates, StartSubmission shows the waiting box
 * and prepares the request, and SendSupportRequest schedules the upload, which reports back to
 * Submitted. The `submitting` flag keeps a second submission from starting meanwhile. Cancelling
 * goes through a flag on the shared client, which Submitted reads and resets. Only Finish, after a
 * success, drops what was typed.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Analytics;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Support;
using Vantor.Util;

namespace Halvik;

/// <summary>The form in which a player writes to us. Closing only hides it, so that what was typed is there the next time.</summary>
public abstract partial class SupportManager : StaticDialog, ITakesEscape
{
    public const string SubmissionSuccessfulNotification = "SubmissionSuccessfulNotification";
    /// <summary>
    /// The maximums are inclusive: a message of 50,000 characters passes and one of 50,001 is
    /// refused.
    /// </summary>
    const int SubjectLength = 120,
        MaxMessageLength = 50_000,
        MaxNameLength = 250,
        MaxEmailLength = 250;
    const string ErrorTitle = "Error submitting your request";

    /// <summary>
    /// Set once the fields pass validation; cleared by Submitted, by a failed preparation or by
    /// closing the form. While set, it blocks another submission and the privacy page.
    /// </summary>
    bool submitting;
    SceneObject? dialogBehind;

    /// <summary>Whether there is somebody who reads what players write.</summary>
    public static bool HasReaders => !ServerSettings.IsInsideTheGame && StaticConfigurationFile.SupportAddress != "";

    public string? EmailValue { get; set; }
    public string? NameValue { get; set; }
    public string? MessageValue { get; set; }
    public SupportStatusMessage Status { get; } = new();

    protected abstract string GameTitle { get; }
    protected abstract string AppID { get; }
    protected abstract string AppVariationID { get; }
    protected abstract AppSupportSubmitRequest CreateAndAttachFilesToRequest(AppSupportSubmitRequest request);

    /// <summary>Called when the service has accepted the message.</summary>
    protected virtual void SupportRequestSent() { }

    /// <summary>
    /// The right side is evaluated first, so the dialog that was active is remembered before this
    /// form takes its place.
    /// </summary>
    protected override void OnEnable() => (dialogBehind, ActiveStaticDialog) = (ActiveStaticDialog, Object);

    protected override void OnDisable()
    {
        // Gives the place back only if this form still holds it; a dialog that became active in
        // the meantime keeps it.
        if (ActiveStaticDialog == Object)
            ActiveStaticDialog = dialogBehind.OrNull();
    }

    public void SubmitClicked()
    {
        if (submitting)
            return;
        PointerRouter.Select(null);
        // A mistake leaves the flag false, so the player can correct the field and press again.
        submitting = ValidateFields();
        if (submitting)
            StartSubmission();
    }

    public void CancelClicked()
    {
        Object.Active = false;
        HandleDismissal();
    }

    public void HandleDismissal() => submitting = false;

    /// <summary>Opens the page about privacy, or shows the game's own text when there is none on the web.</summary>
    public void PrivacyPolicyClicked()
    {
        if (submitting)
            return;
        VantorAnalyticsEvents.SupportPrivacyPolicyClicked();
        // The game's own text appears in two cases: no page is configured, or opening it fails.
        // The lines of the text file are joined with blanks into one paragraph.
        if (StaticConfigurationFile.PrivacyPage == "" || !ApplicationUtils.OpenURL(StaticConfigurationFile.PrivacyPage))
            ShowResponseMessageWithoutCallback("Privacy", string.Join(' ', File.ReadAllLines(ContentFolder.File("texts", "privacy.txt"))));
    }

    bool ITakesEscape.TakeEscape()
    {
        // Escape closes the uppermost thing first. Dismissing the box also runs its callback, so
        // during a submission Escape cancels the upload and the form stays open.
        if (Status.Shown)
            Status.Dismiss();
        else
            CancelClicked();
        return true;
    }

    public bool ValidateFields()
    {
        if (FindMistake(EmailValue, NameValue, MessageValue) is not var (title, text))
            return true;
        ShowResponseMessageWithoutCallback(title, text);
        return false;
    }

    /// <summary>
    /// Gives the first mistake found, or null when all is well. The email's form is checked before
    /// the message, and lengths come last. A null name or email passes its length check, since
    /// comparing null with a number is false.
    /// </summary>
    public static (string Title, string Text)? FindMistake(string? email, string? name, string? message) =>
        !ValidateEmail(email)
            ? ("Invalid email", "Please provide a valid email address, or leave the email field blank to remain anonymous.")
        : string.IsNullOrEmpty(message) ? ("Empty message", "Please write a message to describe the issue.")
        : message.Length > MaxMessageLength ? TooLong("Message", MaxMessageLength)
        : name?.Length > MaxNameLength ? TooLong("Name", MaxNameLength)
        : email?.Length > MaxEmailLength ? TooLong("Email", MaxEmailLength)
        : null;

    static (string, string) TooLong(string field, int most) =>
        ($"{field} too long", $"Please shorten the {field.ToLowerInvariant()} length to {most} characters or less.");

    /// <summary>
    /// No email at all is valid and means that the player stays anonymous; StartSubmission then
    /// puts in the configured anonymous address.
    /// </summary>
    public static bool ValidateEmail(string? email) => string.IsNullOrEmpty(email) || ValidEmail().IsMatch(email);

    [GeneratedRegex(@"^[A-Z0-9._%+-]+@[A-Z0-9.-]+\.[A-Z]{2,6}\z", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ValidEmail();

    void StartSubmission()
    {
        // The waiting box comes up before the preparation, so a failure below can replace its
        // contents with the error.
        Status.SetContents("Sending Request", "Please wait...", "CANCEL", CancelSubmission, isWaiting: true).Show();
        try
        {
            GameDataTransfer.Instance.AutoTransferSaveGame();
            IssueManager.Instance.DisableLogging();
            SendSupportRequest(string.IsNullOrEmpty(EmailValue) ? StaticConfigurationFile.AnonymousAddress : EmailValue);
        }
        catch (Exception e)
        {
            submitting = false;
            Log.W("The support request could not be prepared: {0}", e);
            ShowResponseMessageWithoutCallback(
                ErrorTitle,
                $"The files that go with your message cannot be written in the folder {DataFolder.Path}. Make room on the disk or allow writing there, and try again."
            );
        }
        finally
        {
            // Logging is off only while the files are gathered, and comes back on even when that
            // fails.
            IssueManager.Instance.EnableLogging();
        }
    }

    /// <summary>
    /// Only raises a flag on the client; the form hears of the end through Submitted, which then
    /// stays silent.
    /// </summary>
    static void CancelSubmission()
    {
        AppSupportClient.Instance.ShouldCancelUpload = true;
        VantorAnalyticsEvents.SupportRequestCancelledInProgress();
    }

    void SendSupportRequest(string email)
    {
        // Validation has already refused a null message, which is why it is used here without a
        // check. The attachments are created as an argument, before RunLater is called, so their
        // exceptions still reach the catch in StartSubmission.
        var request = new AppSupportSubmitRequest(email)
        {
            Name = NameValue,
            Game = GameTitle,
            Message = MessageValue!,
            Subject = GetSubject(MessageValue!),
            AppVersion = $"{App.Version} ({BuildInfo.BuildNumber})",
            Device = App.DeviceModel,
            OsVersion = Environment.OSVersion.ToString(),
            OrvaneID = RequestParameters.Instance.UserID.ToString(CultureInfo.InvariantCulture),
            DeviceID = DeviceUID.GetStandardDeviceID(),
            AdID = GetAdvertisingID(),
        };
        // This is no routine of the form, because it must end properly even when the form is closed right after a cancel.
        ThreadingUtil.Instance.RunLater(
            AppSupportClient.Instance.SubmitRequest(CreateAndAttachFilesToRequest(request), AppID, AppVariationID, Submitted)
        );
    }

    void Submitted(AppSupportRequestException? error)
    {
        // The flag must be read before the next line resets it. The reset happens even if the form
        // is gone, as the client is shared and the next upload would otherwise begin as cancelled.
        var wasCancelled = AppSupportClient.Instance.ShouldCancelUpload;
        AppSupportClient.Instance.ShouldCancelUpload = submitting = false;
        if (wasCancelled || !this.Exists())
            return;
        if (error != null)
        {
            Log.W("The support request was not sent: {0}", error);
            ShowResponseMessageWithoutCallback(
                ErrorTitle,
                "Please "
                    + (ServerSettings.IsInsideTheGame ? "make room on the disk" : "check your internet connection")
                    + " and try again."
                    + StaticConfigurationFile.AskSupport(
                        "If this problem persists, please contact {0} and we can help address your feedback."
                    )
                    + " Your words stay in the form."
            );
            return;
        }
        // Thank needs no Show: the box has been up since StartSubmission, and dismissing it while
        // waiting counts as a cancel, which returned above.
        Thank();
        SupportRequestSent();
        VantorAnalyticsEvents.SupportRequestSent();
    }

    void Thank()
    {
        if (ServerSettings.IsInsideTheGame)
            Status.SetContents(
                "Your message is kept",
                "For whoever helps you, it lies in \"server/support\" with your saved game and its logs."
                    + (SaveCopies.Files.Any() ? " Is a game of yours missing? Look at \"Old games\" in the settings." : "")
                    + $"<br>Everything is in the folder {Text.AsWritten(DataFolder.Path)}",
                "OK",
                Finish,
                folder: DataFolder.Path
            );
        else if (HasReaders)
            Status.SetContents(
                "Thank you for your feedback",
                $"Your request has been submitted, and we will {(string.IsNullOrEmpty(EmailValue) ? "look at it" : "reply to you")} soon.",
                "OK",
                Finish
            );
        else
            Status.SetContents("Thank you for your feedback", "It lies with whoever keeps this game's server.", "OK", Finish);
    }

    /// <summary>
    /// Runs when the thanks are dismissed. Unlike CancelClicked it forgets the message, so the form
    /// is empty when it is opened again.
    /// </summary>
    void Finish()
    {
        NotificationCenter.DefaultCenter.PostNotification(SubmissionSuccessfulNotification, this);
        EmailValue = NameValue = MessageValue = null;
        Object.Active = false;
    }

    void ShowResponseMessageWithoutCallback(string title, string body) => Status.SetContents(title, body, "OK", null).Show();

    /// <summary>The subject: the beginning of the message, cut between two words, or all of it when there is no such place.</summary>
    public static string GetSubject(string message)
    {
        // Searches backwards from index 119 for white space. A message of 130 characters whose
        // last such blank is at index 115 gives its first 115 characters; without any blank the
        // loop ends and the whole message is used.
        if (message.Length > SubjectLength)
            for (var at = SubjectLength - 1; at >= 0; at--)
                if (char.IsWhiteSpace(message[at]))
                    return message[..at].Trim();
        return message.Trim();
    }

    static string GetAdvertisingID()
    {
        // Takes the part after the first colon, up to the next one if there is one: "x:12:y" gives
        // "12". An id without a colon is used whole.
        var whole = DeviceUID.GetCachedDeviceUID().ID;
        return whole.Split(':') is [_, var id, ..] ? id : whole;
    }
}
