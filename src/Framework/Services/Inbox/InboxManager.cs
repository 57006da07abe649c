using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>The player's letters: fetched at the start, at the menu and after each pause, and kept between runs.</summary>
public sealed class InboxManager : ContentListDownloader<InboxMessage>
{
    public const string Path = "/inbox",
        ContentTag = "messages";

    /// <summary>Sent after each download that succeeded. `MustShowKey` says whether a letter wants to be opened.</summary>
    public const string InboxMessagesLoadedNotification = "InboxManagerMessagesReloaded",
        MustShowKey = "forceShow";
    const float Timeout = 15;

    static InboxManager? instance;

    readonly string requestURL = Orvane.BaseAddress + Path;
    bool isChecking;

    static InboxManager() => FreshStart.Add(static () => instance = null);

    InboxManager()
    {
        Zereze.Instance.OnPause += SaveContentList;
        Zereze.Instance.OnResume += CheckForMailNow;
        LoadContentListFromDisk();
    }

    public static InboxManager Instance => instance ??= new();

    /// <summary>Checks for letters, unless a check is under way.</summary>
    public void CheckForMailNow()
    {
        if (isChecking)
            return;
        isChecking = true;
        ThreadingUtil.Instance.RunLater(DoDownload(Timeout));
    }

    /// <summary>The letters to show, the newest first.</summary>
    public List<InboxMessage> GetAvailableMessages() => ContentList.FindAll(static message => message.IsAvailable);

    public int CountUnreadMessages() => ContentList.Count(static message => message.MessageState == InboxMessageState.Unread);

    public bool MustShow() => ContentList.Exists(static message => message.MustShow);

    protected override InboxMessage? GenerateContent(ObjectDictionary? obj, out string? error) =>
        InboxMessage.GenerateMessage(obj, out error);

    protected override string GetContentRequestURL() => requestURL;

    protected override string GetContentTag() => ContentTag;

    protected override string GetContentPath() => DataFolder.File("inbox.json");

    protected override void DownloadCanceled(string error) => isChecking = false;

    protected override void ContentLoadComplete(ObjectDictionary obj, bool downloaded, bool retry)
    {
        if (!downloaded)
        {
            ContentList.ForEach(static message => message.BundleToken?.ExpireToken());
            return;
        }
        isChecking = false;
        NotificationCenter.DefaultCenter.PostNotification(InboxMessagesLoadedNotification, this, new() { [MustShowKey] = MustShow() });
    }
}
