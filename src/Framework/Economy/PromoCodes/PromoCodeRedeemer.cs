using Vantor.Config;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// Redeems the catalogue's codes, typed or opened as a link. A code becomes an unclaimed transaction of the ledger under its own
/// name, so it pays once wherever the save goes, and only when the player claims it.
/// </summary>
public abstract class PromoCodeRedeemer
{
    public const string PromoCodeRedeemedNotification = "PromoCodeRedeemed";
    public const string PromoCodeKey = "code",
        ContentsKey = "contents";

    public required ISaveGameBase SaveGame { get; init; }

    public abstract string PromoCodeURLPrefix { get; }

    /// <summary>Leads the player to where codes are claimed.</summary>
    protected abstract void ClaimPromoCodes();
    protected abstract void DisplayErrorMesssage(PromoCodeResult result);

    /// <summary>Makes this the redeemer that gets links, first the one that launched the program.</summary>
    public void BecomeCurrentGame()
    {
        ResignCurrentGame();
        Zereze.Instance.OnHandleURL += HandleURL;
        if (TimeUtil.HasServerTime || GameTime.UsingDeviceTime)
            HandleWaitingURL(null);
        else // Without a server's time it is 1970, when a dated code would be refused and a timed item would be over before it is claimed.
            NotificationCenter.DefaultCenter.AddObserver(HandleWaitingURL, TimeUtil.ServerTimeReceivedNotification);
    }

    public void ResignCurrentGame()
    {
        Zereze.Instance.OnHandleURL -= HandleURL;
        NotificationCenter.DefaultCenter.RemoveObserver(this);
    }

    void HandleWaitingURL(Notification? note)
    {
        if (Zereze.Instance.LastHandledURL is { } url)
            HandleURL(url);
    }

    /// <summary>Redeems the code of a link; other links are ignored.</summary>
    public void HandleURL(string url)
    {
        if (!url.StartsWith(PromoCodeURLPrefix, StringComparison.Ordinal))
            return;
        Zereze.Instance.LastHandledURL = null;
        HandleCode(url[PromoCodeURLPrefix.Length..], HandlePromoCodeResult);
    }

    protected virtual void HandlePromoCodeResult(PromoCodeResult result)
    {
        if (result == PromoCodeResult.Success)
            ClaimPromoCodes();
        else
            DisplayErrorMesssage(result);
    }

    /// <summary>Redeems a code. The callback gets one result: `InvalidCode` in the next frame, all others at once.</summary>
    public void HandleCode(string code, Action<PromoCodeResult>? callback)
    {
        code = code.Trim().ToLowerInvariant();
        if (SaveGame.TransactionsBase.TransactionExists(code))
        {
            callback?.Invoke(PromoCodeResult.AlreadyRedeemedLocally);
            return;
        }
        var result = ProcessLocalPromoCode(code, out var award);
        if (result == PromoCodeResult.InvalidCode)
        {
            ThreadingUtil.Instance.RunLater(() => callback?.Invoke(result));
            return;
        }
        callback?.Invoke(result);
        if (result == PromoCodeResult.Success)
            NotificationCenter.DefaultCenter.PostNotification(
                PromoCodeRedeemedNotification,
                this,
                new() { [PromoCodeKey] = code, [ContentsKey] = award }
            );
    }

    PromoCodeResult ProcessLocalPromoCode(string code, out AwardData? award)
    {
        award = null;
        if (ConfigManager.Instance.App?.UniversalCodes.Get(code) is not { } known)
            return PromoCodeResult.InvalidCode;
        if (known.ActivationDate != DateTime.MinValue || known.ExpirationDate != DateTime.MaxValue)
        {
            if (!CheckConnectedForDateAvailability())
                return PromoCodeResult.Unavailable;
            var now = GameTime.UsingDeviceTime ? GameTime.Now : TimeUtil.CurrentDate;
            if (now < known.ActivationDate)
                return PromoCodeResult.Inactive;
            if (now > known.ExpirationDate)
                return PromoCodeResult.Expired;
        }
        ApplyAward(code, known.Category, award = known.Award);
        SaveGame.SaveNow();
        return PromoCodeResult.Success;
    }

    void ApplyAward(string code, string category, AwardData award) =>
        SaveGame.TransactionsBase.AddUnclaimedTransaction(new(SaveGame, code, GameTime.Latest) { Source = category, Contents = award });

    /// <summary>
    /// Whether the time is known well enough to check a code's dates, which a clock that the player can set does not allow.
    /// </summary>
    protected virtual bool CheckConnectedForDateAvailability() =>
        ApplicationUtils.InternetReachability != Reachability.None && TimeUtil.HasServerTime;
}
