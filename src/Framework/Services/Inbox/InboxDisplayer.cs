using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// The list of letters. Each gets a row from one of the templates, or from its own bundle; one that gets a row has been read.
/// </summary>
public sealed class InboxDisplayer : Component, ITakesEscape
{
    /// <summary>A row template builds an object with an `InboxMessageDisplayer`.</summary>
    public sealed record StyleTemplate(string Style, Func<SceneObject> Template);

    List<InboxMessage> messages = [];
    InboxMessageDisplayer?[] rows = [];
    bool isLoading,
        wantsReload;

    /// <summary>The object that gets the rows; null for this one.</summary>
    public SceneObject? MessageContainer { get; set; }

    /// <summary>Builds the row that is shown while a letter's bundle is on its way.</summary>
    public required Func<SceneObject> LoadingTemplate { get; init; }
    public required Func<SceneObject> NoActionTemplate { get; init; }
    public required Func<SceneObject> ActionTemplate { get; init; }

    /// <summary>Rows for letters of a style, or without one but with a title that begins with its name.</summary>
    public StyleTemplate[] StyleTemplates { get; init; } = [];
    public SceneObject? PushNotificationsOn { get; set; }
    public SceneObject? PushNotificationsOff { get; set; }

    /// <summary>What closing the list does; null destroys its object.</summary>
    public Action? Closed { get; set; }

    /// <summary>Called when rows have come or gone.</summary>
    public Action? Changed { get; set; }

    public IEnumerable<InboxMessageDisplayer> Rows => rows.OfType<InboxMessageDisplayer>();

    protected override void OnStart()
    {
        RefreshMessageList();
        NotificationCenter.DefaultCenter.AddObserver(MessagesReloaded, InboxManager.InboxMessagesLoadedNotification);
        ShowPushState();
    }

    /// <summary>Starts the refresh again, which ended when the list was hidden.</summary>
    protected override void OnEnable()
    {
        if (!isLoading)
            return;
        isLoading = false;
        RefreshMessageList();
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    void MessagesReloaded(Notification note) => RefreshMessageList();

    bool ITakesEscape.TakeEscape()
    {
        Close();
        return true;
    }

    public void Close() => (Closed ?? Object.Destroy)();

    public void OpenURL(string url) => ApplicationUtils.OpenURL(url);

    public void TogglePushNotifications(bool isOn)
    {
        PushManager.Instance?.PushesEnabled = isOn;
        ShowPushState();
    }

    void ShowPushState()
    {
        PushNotificationsOn?.Active = PushManager.Instance?.PushesEnabled == true;
        PushNotificationsOff?.Active = PushManager.Instance?.PushesEnabled == false;
    }

    /// <summary>Refreshes the list. While a refresh runs, or the list is hidden, that follows later.</summary>
    public void RefreshMessageList()
    {
        wantsReload = isLoading;
        isLoading = true;
        if (wantsReload || !Object.ActiveInHierarchy)
            return;
        foreach (var row in Rows.ToArray())
            row.DismissMessage();
        messages = InboxManager.Instance.GetAvailableMessages();
        rows = new InboxMessageDisplayer?[messages.Count];
        StartRoutine(ShowMessages());
    }

    IEnumerator ShowMessages()
    {
        for (var i = 0; i < messages.Count; i++)
            ShowPlaceholder(messages[i], i, loading: messages[i].HasContent);
        InboxManager.Instance.SaveContentList();
        Changed?.Invoke();
        // Letters whose bundle is in the cache go first. It is opened on another thread too.
        foreach (
            var message in messages
                .Where(static message => message.HasContent)
                .OrderBy(static message => !message.IsContentDownloaded)
                .ToArray()
        )
        {
            if (wantsReload)
                break;
            var listener = new GetContentSimpleDelegate();
            yield return message.DownloadContent(listener, float.PositiveInfinity);
            // Somebody else may be fetching the same bundle.
            while (listener is { DownloadedBundle: null, Error: null })
                yield return null;
            if (message.MessageState != InboxMessageState.Deleted)
                SetupDownloadedMessage(message, listener, messages.IndexOf(message));
        }
        isLoading = false;
        if (wantsReload)
            RefreshMessageList();
    }

    /// <summary>Shows a letter from its bundle. When anything is wrong with that, the letter gets the usual row.</summary>
    public void SetupDownloadedMessage(InboxMessage message, GetContentSimpleDelegate listener, int index)
    {
        var placeholder = rows[index];
        if (listener.Error != null)
            EngineLog.Write(LogLevel.Error, listener.Error);
        else if (
            listener.DownloadedBundle is { } bundle
            && bundle
                .AssetNames.Order(StringComparer.Ordinal)
                .FirstOrDefault(static name => name.EndsWith(".prefab", StringComparison.Ordinal))
                is { } name
            && bundle.Load(Path.GetFileNameWithoutExtension(name), typeof(SceneObject)) is SceneObject template
        )
            ShowMessage(
                message,
                template.Get<InboxMessageDisplayer>() == null ? null : template.Clone().Require<InboxMessageDisplayer>(),
                index
            );
        if (rows[index] == placeholder)
            ShowPlaceholder(message, index, loading: false);
    }

    public void ShowPlaceholder(InboxMessage message, int index, bool loading)
    {
        var styled = Array.Find(
            StyleTemplates,
            entry =>
                message.Style == null
                    ? message.Title.StartsWith(entry.Style, StringComparison.InvariantCultureIgnoreCase)
                    : entry.Style == message.Style
        );
        var template =
            styled?.Template
            ?? (
                loading ? LoadingTemplate
                : string.IsNullOrEmpty(message.AppAction) ? NoActionTemplate
                : ActionTemplate
            );
        ShowMessage(message, template().Get<InboxMessageDisplayer>(), index);
    }

    public void ShowMessage(InboxMessage message, InboxMessageDisplayer? row, int index)
    {
        if (row == null)
        {
            EngineLog.Write(LogLevel.Error, $"Inbox message {message.Title}({message.ID}) does not include a valid message displayer!");
            return;
        }
        (MessageContainer ?? Object).Add(row.Object);
        if (rows[index] is { } replaced)
            row.Object.SiblingIndex = replaced.Object.SiblingIndex;
        row.Object.Active = true;
        row.SetInboxMessage(message);
        // The loading row has marked the letter as read.
        if (rows[index]?.UnreadMark?.Active == true)
            row.UnreadMark?.Active = true;
        row.DisplayInInbox(this);
    }

    public void MessageDisplayed(InboxMessageDisplayer row)
    {
        var index = messages.IndexOf(row.Message!);
        if (index < 0)
            return;
        rows[index]?.DismissMessage();
        rows[index] = row;
        messages[index].IsRead = true;
    }

    public void MessageHidden(InboxMessageDisplayer row)
    {
        if (Array.IndexOf(rows, row) is >= 0 and var index)
            rows[index] = null;
    }

    internal void MessageDeleted()
    {
        InboxManager.Instance.SaveContentList();
        Changed?.Invoke();
    }
}
