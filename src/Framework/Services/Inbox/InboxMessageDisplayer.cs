using System.Collections;
using System.Globalization;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>Shows one letter in the list. Parts that a template does not have are null.</summary>
public class InboxMessageDisplayer : Component
{
    /// <summary>The most characters of a letter's texts; what is longer is cut off, since letters come from outside.</summary>
    const int LongestText = 4000,
        LongestTitle = 90,
        LongestButtonTitle = 32;

    /// <summary>Seconds that the button waits for its advertisement.</summary>
    const float LongestAdWait = 15;
    const int LastUndatedYear = 2013;

    public Text? TitleBox { get; set; }
    public Text? MessageBox { get; set; }
    public Text? DateBox { get; set; }
    public Button? Button { get; set; }

    /// <summary>The object that holds the button; it is destroyed when the letter has none.</summary>
    public SceneObject? ButtonParent { get; set; }

    /// <summary>Shown on a letter that had not been read before.</summary>
    public SceneObject? UnreadMark { get; set; }

    /// <summary>Hidden until a letter's view configuration fills them.</summary>
    public Picture[] Images { get; set; } = [];

    public InboxDisplayer? Displayer { get; private set; }
    public InboxMessage? Message { get; private set; }

    protected override void OnStart()
    {
        if (Message == null)
            Write(null);
    }

    public virtual void SetInboxMessage(InboxMessage message)
    {
        Write(Message = message);
        ConfigurableUIComponent.ApplyAll(Object, message.GetViewConfiguration);
        AdvertisingEvents.Instance.ParseAdvertisingAction(message.AppAction, out var type, out var info);
        if (type == "ShowInterstitial")
            StartRoutine(WaitForInterstitial(info!));
    }

    void Write(InboxMessage? message)
    {
        TitleBox?.Value = AsText(message?.Title, LongestTitle);
        MessageBox?.Value = AsText(message?.MessageText, LongestText);
        DateBox?.Value = message?.MessageDate is { Year: > LastUndatedYear } date
            ? date.ToString("MMM d, yyyy", CultureInfo.CurrentCulture)
            : "";
        UpdateButtonForInterstitialLoading(stillLoading: false);
        ButtonParent?.Active = !string.IsNullOrEmpty(message?.ButtonTitle);
        UnreadMark?.Active = message is { IsRead: false };
        foreach (var image in Images)
            image.Shown = false;
    }

    static string AsText(string? words, int longest) =>
        Text.AsWritten(
            words?.Length > longest ? words[..(char.IsLowSurrogate(words[longest]) ? longest - 1 : longest)] + "..." : words ?? ""
        );

    IEnumerator WaitForInterstitial(string adPoint)
    {
        var ads = AdManager.Instance;
        // The name comes from outside, and may be that of a rewarded advertisement.
        if (ads.GetAdPointStatus(adPoint) is { Incentivized: true })
            yield break;
        ads.EnsureInterstitialLoading(adPoint);
        UpdateButtonForInterstitialLoading(stillLoading: true);
        for (
            var until = Clock.UnscaledTime + LongestAdWait;
            Clock.UnscaledTime < until && ads.GetAdPointStatus(adPoint) is { HasAd: false };

        )
            yield return null;
        UpdateButtonForInterstitialLoading(stillLoading: false);
    }

    /// <summary>Frees the button, as the wait for an advertisement ends with this component.</summary>
    protected override void OnDisable() => UpdateButtonForInterstitialLoading(stillLoading: false);

    public void UpdateButtonForInterstitialLoading(bool stillLoading)
    {
        Button?.Interactable = !stillLoading;
        Button?.Label = stillLoading ? "Loading..." : AsText(Message?.ButtonTitle, LongestButtonTitle);
    }

    public virtual void DisplayInInbox(InboxDisplayer list) => (Displayer = list).MessageDisplayed(this);

    public virtual void DismissMessage()
    {
        if (Displayer == null)
            return;
        Displayer.MessageHidden(this);
        Object.Active = false;
        Object.Destroy();
    }

    public virtual void DeleteMessage()
    {
        Message?.Delete();
        DismissMessage();
        Displayer?.MessageDeleted();
    }

    public void PerformAction() => PerformCustomAction(Message?.AppAction);

    public virtual void PerformCustomAction(string? action)
    {
        if (AdvertisingEvents.Instance.ActivateAdvertisingAction(Message, action))
            Displayer?.Close();
    }
}
