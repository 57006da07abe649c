/*
 * Opens the inbox and the support form, pays the gift for following the game and gathers the ids
 * for support. The Show methods go through LoadInbox, which reuses the open inbox or loads one,
 * then runs a callback that picks the tab. Two static fields remember the open inbox and form, and
 * are read through properties that leave out what is gone. The gift takes a longer path: Follow
 * subscribes CheckAwardFacebook to the app's return, and that static method pays even if the inbox
 * has been closed meanwhile.
 */
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The letters, the game's social page, the way to support, and the numbers that support asks for.</summary>
public sealed partial class HalvikInbox : StaticDialog
{
    /// <summary>A number that support asks for. A secret one proves who the player is, and is shown only when they ask.</summary>
    public sealed record Identifier(string Key, string Value, bool IsSecret = false);

    public const string Template = "Inbox",
        SupportTemplate = "Support Request";
    /// <summary>
    /// Names the gift both in the catalogue's AutoAwards and in the save's PlayAwards, so changing
    /// it would make players who have had the gift look as if they had not.
    /// </summary>
    public const string LikeOnFacebookAwardID = "facebookLike";

    static HalvikInbox? activeInbox;
    static SceneObject? activeSupportRequest;

    static HalvikInbox() => FreshStart.Add(static () => (activeInbox, activeSupportRequest) = (null, null));

    /// <summary>
    /// An inbox that has been dismissed counts as none, so a new one can be opened while the old
    /// object still exists.
    /// </summary>
    public static HalvikInbox? ActiveInbox => activeInbox.OrNull() is { Dismissed: false } inbox ? inbox : null;
    public static SceneObject? ActiveSupportRequest => activeSupportRequest.OrNull();

    static SaveGame Current => HalvikSaveManager.Instance!.CurrentSaveGame;
    static bool HasHadGift => Current.GameData.PlayAwards?.HasBeenAwarded(LikeOnFacebookAwardID) == true;
    static AwardData Gift => VeveduZoz.Instance.AutoAwards[LikeOnFacebookAwardID].GetAward(null);

    /// <summary>
    /// Without a callback no tab is chosen: an inbox that is already open stays on its page, and a
    /// new one starts on mail.
    /// </summary>
    public static void ShowDefault() => LoadInbox(null);

    public static void ShowMail() => LoadInbox(static () => ActiveInbox!.MailToggle.IsOn = true);

    public static void ShowSocial() => LoadInbox(static () => ActiveInbox!.SocialToggle.IsOn = true);

    public static void ShowFeedback() => LoadInbox(static () => ActiveInbox!.FeedbackToggle.IsOn = true);

    public static void ShowAbout() => LoadInbox(static () => ActiveInbox!.AboutToggle.IsOn = true);

    public static void LoadInbox(Action? callback)
    {
        if (ActiveInbox != null)
            callback?.Invoke();
        else
            Open<HalvikInbox>(
                Template,
                made =>
                {
                    // The inbox may have been asked for twice while it loaded.
                    if (ActiveInbox != null)
                        made.Object.Destroy();
                    else
                        activeInbox = made;
                    // Runs for a duplicate as well, and then acts on the inbox that came first,
                    // because the callbacks go through ActiveInbox.
                    callback?.Invoke();
                }
            );
    }

    public static void LoadSupportRequest(Action? callback)
    {
        if (ActiveSupportRequest != null)
            Show(null);
        else
            PrefabLoader.Load(SupportTemplate, Show);

        void Show(SceneObject? template)
        {
            // Looks again for an open form, since another load may have finished first. Without a
            // template or a DialogRoot the result is null, and the callback still runs.
            activeSupportRequest =
                ActiveSupportRequest ?? (template == null ? null : MessageQueueManager.Instance.DialogRoot?.Add(template.Clone()));
            activeSupportRequest?.Active = true;
            callback?.Invoke();
        }
    }

    public void ShowSupportRequest() => LoadSupportRequest(null);

    protected override void OnStart()
    {
        base.OnStart();
        Object.Add(new GoesWithTheSave());
        SocialToggle.Shown = SocialPage.IsSet;
        OfferGift(HasHadGift ? [] : Gift);
        foreach (var id in ListIDs(HalvikSaveManager.Instance))
            AddID(id);
    }

    /// <summary>Closes the inbox, even when a letter's button has opened a message over it.</summary>
    void Close()
    {
        // Must come before Dismiss, because CanClose is otherwise false while a message queue is
        // active.
        DialogFinished = true;
        Dismiss();
    }

    void Follow()
    {
        // Subscribes before the browser opens, so that the handlers are in place when the player
        // returns.
        MarkAsFollowed(forFacebook: true);
        ApplicationUtils.OpenURL(SocialPage.Address);
    }

    /// <summary>
    /// Pays the gift for following the game when the player comes back. The focus counts too, as a browser seldom minimises the
    /// window.
    /// </summary>
    public void MarkAsFollowed(bool forFacebook)
    {
        if (forFacebook)
        {
            // The thanks appear at once, though the gift is paid only on the return.
            OfferGift([]);
            Zereze.Instance.OnResume += CheckAwardFacebook;
            Zereze.Instance.OnFocus += CheckAwardFacebook;
        }
        Current.Tutorials.SetHasSeenTutorial(Tutorial.RedeemCode, true);
    }

    public static void CheckAwardFacebook()
    {
        // Whichever event comes first removes both subscriptions. If Follow was pressed twice, one
        // pair remains, and its call stops at HasHadGift.
        Zereze.Instance.OnResume -= CheckAwardFacebook;
        Zereze.Instance.OnFocus -= CheckAwardFacebook;
        if (HasHadGift)
            return;
        (Current.GameData.PlayAwards ??= new()).SetAwarded(LikeOnFacebookAwardID, true);
        Gift.ApplyAwards(Current, "inboxLike");
        Current.SaveNow();
    }

    public static List<Identifier> ListIDs(HalvikSaveManager? saves)
    {
        var save = saves?.CurrentSaveGame;
        var teamPlay = save?.GameData.TeamPlay;
        List<Identifier> ids =
        [
            .. DeviceUID.GetAllDeviceIDs().Select(static id => new Identifier(WithoutPlatform(id.Key), id.Value)),
            new("loginID", AfterColon(save?.Identity.ID), IsSecret: true),
            new("saveID", AfterColon(saves?.Backing is CognitoEngineSaveBacking { CanSync: true } cloud ? cloud.CognitoIdentityID : null)),
            new("localKey", teamPlay?.LocalID ?? "", IsSecret: true),
            new("playerID", teamPlay is { PlayerID: not 0 } ? $"{teamPlay.PlayerID}" : ""),
            new("userID", $"{RequestParameters.Instance.UserID}"),
            new("configID", $"{RequestParameters.Instance.AppConfigID}"),
            new("revision", $"{VeveduZoz.Instance.Revision}"),
        ];
        // Drops what has no value. A PlayerID of 0 and a backing that cannot sync both end up here
        // as empty strings, and with no save manager the save's own ids vanish too.
        return ids.FindAll(static id => !string.IsNullOrEmpty(id.Value));

        // Splits at the first colon only: "a:b:c" gives "b:c", a value without a colon comes back
        // whole, and null gives an empty string.
        static string AfterColon(string? value) => value?.Split(':', 2)[^1] ?? "";

        // Cuts a leading platform name, matching case: "androidKey" becomes "Key", while
        // "AndroidKey" is left alone.
        static string WithoutPlatform(string key) =>
            Array.Find(["android", "apple"], platform => key.StartsWith(platform, StringComparison.Ordinal)) is { } prefix
                ? key[prefix.Length..]
                : key;
    }
}
