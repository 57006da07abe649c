using Vantor.Consent;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Startup;
using Vantor.Util;

namespace Vantor;

/// <summary>
/// Whether advertisements may be personalised and analytics may collect. Until the status is known they may not. Main thread only,
/// but for the questions.
/// </summary>
public sealed class ConsentManager
{
    volatile bool unrestricted;
    bool isFormLoading,
        isFormShowing,
        debugModeAlreadySetUp;
    Action? onFormLoadComplete,
        onConsentComplete;
    IConsentForm? consentForm;

    static ConsentManager() => FreshStart.Add(static () => Instance = new());

    public static ConsentManager Instance { get; private set; } = new();

    /// <summary>Called last for every request for an advertisement, which it may change.</summary>
    public event Func<AdRequestBuilder, AdRequestBuilder>? UpdateAdRequestBuilder;

    public IConsentNativeFactory Factory { get; set; } = new ConsentNativeFactory();

    IConsentInformation Information => Factory.SharedConsentInfo();

    public bool CanRequestConsent() => Information.IsRequestLocationInEeaOrUnknown;

    public bool MustRequestConsent() => CanRequestConsent() && Information.ConsentStatus == ConsentStatus.Unknown;

    public bool HasNotExplicitlyConsented() => !unrestricted;

    public AdRequestBuilder CreateAdRequestBuilder()
    {
        var builder = new AdRequestBuilder().AddExtra("npa", unrestricted ? "0" : "1");
        return UpdateAdRequestBuilder?.Invoke(builder) ?? builder;
    }

    /// <summary>Finds out the player's consent and applies it. Where the player has yet to be asked, a form is loaded.</summary>
    public void FetchConsentInfo(Action? onComplete = null)
    {
        UpdateEeaUserStatus();
        Information.RequestConsentInfoUpdate(success =>
        {
            if (success && !MustRequestConsent())
                SetConsentStatus(ignore: !CanRequestConsent(), Information.ConsentStatus);
            else if (!isFormShowing)
                LoadConsentForm(null);
            RunSoon(ref onComplete);
        });
    }

    public void UpdateEeaUserStatus()
    {
        SetupDebugMode();
        SetEeaUser(CanRequestConsent());
    }

    public void SetupDebugMode()
    {
        if (!debugModeAlreadySetUp && GameplayConfigurationConstantsManager.Instance is { TestGDPR: true })
            Information.DebugInEea = true;
        debugModeAlreadySetUp = true;
    }

    /// <summary>Sets the status. With `ignore` the player is where no consent is needed.</summary>
    public void SetConsentStatus(bool ignore, ConsentStatus status)
    {
        unrestricted = ignore || status == ConsentStatus.Personalized;
        SetFirebaseConsent();
        SetEeaUser(!ignore);
    }

    /// <summary>Notes in crash reports whether analytics may collect. The back end follows the consent by itself.</summary>
    public void SetFirebaseConsent()
    {
        if (FirebaseInitialization.FirebaseInitialized && !unrestricted)
            Log.CrashlyticsSetCustomKey("FA Disabled", "Firebase analytics disabled due to GDPR consent status");
    }

    /// <summary>Shows the form. The callback runs when it has closed or could not be shown. Requests that overlap share one form.</summary>
    public void RequestConsent(Action? callback, bool applyResult)
    {
        onConsentComplete += callback;
        if (!isFormShowing)
            LoadConsentForm(() => DoRequestConsent(applyResult));
    }

    public void LoadConsentForm(Action? onComplete)
    {
        if (isFormShowing)
            throw new InvalidOperationException("Cannot load form while already showing");
        if (consentForm != null && !isFormLoading)
        {
            onComplete?.Invoke();
            return;
        }
        onFormLoadComplete += onComplete;
        if (isFormLoading)
            return;
        isFormLoading = true;
        consentForm = Factory.CreateConsentForm();
        consentForm.Load(success =>
        {
            if (!success)
                consentForm = null;
            isFormLoading = false;
            RunSoon(ref onFormLoadComplete);
            EngineLog.Assert(success, "Failed to load consent form");
        });
    }

    void DoRequestConsent(bool applyResult)
    {
        // Another request waited for the same form and has shown it.
        if (isFormShowing)
            return;
        if (consentForm is not { } form)
        {
            RunSoon(ref onConsentComplete);
            return;
        }
        (isFormShowing, consentForm) = (true, null);
        form.Show(
            (_, status) =>
            {
                if (applyResult)
                    SetConsentStatus(ignore: !CanRequestConsent(), status);
                isFormShowing = false;
                RunSoon(ref onConsentComplete);
            }
        );
    }

    static void SetEeaUser(bool isEeaUser) => RequestParameters.Instance.IsEeaUser = isEeaUser;

    static void RunSoon(ref Action? callbacks)
    {
        if (callbacks != null)
            ThreadingUtil.Instance.RunOnEngineMainThread(callbacks);
        callbacks = null;
    }
}
