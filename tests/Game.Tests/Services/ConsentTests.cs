/*
 * Checks how region and consent status decide over personalised ads, over the need to ask and over
 * what reaches the analytics diary. The test class is itself the native factory and the form: its
 * constructor makes it Consent.Factory, so the manager's calls to load and show a form end here.
 * Load answers at once with formLoads, while Show just keeps its callback, so a form stays open
 * until a test invokes it.
 */
using Vantor;
using Vantor.Analytics;
using Vantor.Consent;

namespace Halvik.Tests;

public sealed class ConsentTests : ServiceTest, IConsentNativeFactory, IConsentForm
{
    readonly ConsentInformationImplDummy information = new() { DebugInEea = true };
    readonly List<Action<bool, ConsentStatus>> shown = [];
    bool formLoads = true;
    int closed;

    public ConsentTests() => Consent.Factory = this;

    static ConsentManager Consent => ConsentManager.Instance;

    IConsentForm IConsentNativeFactory.CreateConsentForm() => this;

    IConsentInformation IConsentNativeFactory.SharedConsentInfo() => information;

    void IConsentForm.Load(Action<bool> onComplete) => onComplete(formLoads);

    void IConsentForm.Show(Action<bool, ConsentStatus> onComplete) => shown.Add(onComplete);

    [Theory]
    [InlineData(false, ConsentStatus.Unknown, true, false)]
    [InlineData(true, ConsentStatus.Unknown, false, true)]
    [InlineData(true, ConsentStatus.NonPersonalized, false, false)]
    [InlineData(true, ConsentStatus.Personalized, true, false)]
    public void AdvertisementsAndCollectionFollowOneFlag(bool inEea, ConsentStatus status, bool unrestricted, bool mustAsk)
    {
        (information.DebugInEea, information.MutableConsentStatus) = (inEea, status);
        Assert.True(Consent.HasNotExplicitlyConsented());
        VantorAnalyticsEvents.AppLaunchStarted();
        StartAnalytics();
        AnalyticsEvents.GainedTournamentPoints(0, 1);
        // With an unknown status inside the EEA, npa is "1" and the player must be asked; outside
        // it the same status gives "0" and no question.
        Assert.Equal((unrestricted ? "0" : "1", mustAsk), (Consent.CreateAdRequestBuilder().Extras["npa"], Consent.MustRequestConsent()));
        Assert.Equal(unrestricted, Diary().Any(line => line.StartsWith("firebase")));
    }

    [Fact]
    public void RequestsThatOverlapShareOneForm()
    {
        Consent.RequestConsent(() => closed++, applyResult: true);
        Consent.RequestConsent(() => closed++, applyResult: true);
        Frames();
        // The form is already on display by now, and this request must join it too.
        Consent.RequestConsent(() => closed++, applyResult: true);
        Frames();
        Assert.Equal(0, closed);
        // One answer to the single form ends all three requests, taking closed from 0 to 3.
        Assert.Single(shown)(true, ConsentStatus.Personalized);
        Frames();
        Assert.Equal((3, false), (closed, Consent.HasNotExplicitlyConsented()));
    }

    [Fact]
    public void AFormThatCannotLoadChangesNothing()
    {
        formLoads = false;
        Consent.RequestConsent(() => closed++, applyResult: true);
        Frames();
        // The callback still runs once, so the caller isn't left waiting, but no form was shown
        // and no choice is stored.
        Assert.Equal((1, 0, true), (closed, shown.Count, Consent.HasNotExplicitlyConsented()));
        Assert.Contains("Failed to load consent form", Logged);
    }
}
