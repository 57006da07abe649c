/*
 * Checks how lakes and their spots open: by a finished outing, by level, by purchase and by a
 * timed licence, and how long a secret hotspot stays. The tests act through Save.Lakes and mostly
 * read the outcome from Statuses, which asks for the status of each spot anew. The steps within a
 * test build on one another through the one Save, so their order matters. Lake Powell serves as
 * the second lake, whose opening also depends on the Jigging tutorial.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class LakeTests : SavedGameTest
{
    static LakeLocation Spot(string id) => VeveduZoz.Instance.LakeLocations.Get(id)!;

    SoloGame Outing(DateTime day) => new(Save, Spot("lakeMinnetonkaSpot0").Lake!, Spot("lakeMinnetonkaSpot0"), day);

    /// <summary>
    /// Follows the order of the catalogue, so the words stand for the first spot of Minnetonka, its
    /// second spot and the spot of Powell.
    /// </summary>
    string Statuses => string.Join(' ', VeveduZoz.Instance.LakeLocations.Select(location => Save.Lakes.GetLocationStatus(location)));

    [Fact]
    public void PlacesOpenOneAfterTheOther()
    {
        Assert.Equal(("New Locked Locked", false), (Statuses, Save.GameData.Lakes.HasNontrivialData()));
        Save.Lakes.FinishedFishing(Outing(Noon));
        Assert.Equal(("Available Locked Locked", true), (Statuses, Save.GameData.Lakes.HasNontrivialData()));
        // Level 6 is enough for both remaining spots, and the second call returns nothing because
        // they have been handed out already. Powell still reads Locked afterwards, until the
        // Jigging tutorial has been seen.
        Assert.Equal(["lakeMinnetonkaSpot1", "lakePowellSpot0"], Save.Lakes.UnlockLocations(6).Select(location => location.ID));
        Assert.Empty(Save.Lakes.UnlockLocations(6));
        Assert.Equal("Available New Locked", Statuses);
        Save.Tutorials.SetHasSeenTutorial(Tutorial.Jigging, true);
        Assert.Equal(
            ("Available New New", LakeData.LocationStatus.New),
            (Statuses, Save.Lakes.GetLakeStatus(VeveduZoz.Instance.Lakes.Get("lakePowell")!))
        );
    }

    [Fact]
    public void APurchaseThatASyncBringsOpensItsLakeOnTheMainThread()
    {
        List<bool> toldOnMainThread = [];
        void Hear(Notification _) => toldOnMainThread.Add(ThreadingUtil.Instance.IsMainThread);
        NotificationCenter.DefaultCenter.AddObserver(Hear, LakeStatusManager.LakeUnlockedNotification);
        // The call succeeds at once on the other thread, but neither the saved data nor the
        // observers change until World.Step runs on the main thread. That is why the test looks at
        // the data both before and after the step.
        var syncing = new Thread(() => Assert.True(Save.Lakes.UnlockLakeLocation(Spot("lakePowellSpot0"))));
        syncing.Start();
        syncing.Join();
        Assert.False(Save.GameData.Lakes.HasNontrivialData());
        World.Step();
        Assert.Equal([true], toldOnMainThread);
        Assert.True(Save.GameData.Lakes.HasNontrivialData());
    }

    [Fact]
    public void BeforeTheJiggingLessonOnlyTheFirstLakeIsOpen()
    {
        UseCatalogue($$"""{"inventory": [{"id": "{{HalvikInventoryItems.UnlockAllID}}", "type": "generic"}]}""");
        Save.Inventory.AwardInGame(HalvikInventoryItems.UnlockAllID, 1);
        Assert.Equal("New Available Locked", Statuses);
        // The permanent status leaves the tutorial out of account: the spot counts as Available
        // here while Statuses still shows it as Locked.
        Assert.Equal(LakeData.LocationStatus.Available, Save.Lakes.GetPermanentLocationStatus(Spot("lakePowellSpot0")));
        Save.Tutorials.SetHasSeenTutorial(Tutorial.Jigging, true);
        Assert.Equal("New Available Available", Statuses);
    }

    [Fact]
    public void ALakeMayBeOpenForAWhile()
    {
        UseCatalogue(
            """{"expirables": [{"id": "powellUnlock", "type": "duration"}, {"id": "long", "type": "duration"}, {"id": "longShort", "type": "duration", "duration": 3600}], "lakes": [{"id": "lakePowell", "locations": ["lakePowellSpot0"], "license": "long"}]}"""
        );
        var (lake, expirables) = (VeveduZoz.Instance.Lakes.Get("lakePowell")!, VeveduZoz.Instance.Expirables);
        Save.Tutorials.SetHasSeenTutorial(Tutorial.Jigging, true);
        Save.Expirables.PurchaseInGame(expirables.Get("powellUnlock")!);
        Save.Expirables.PurchaseInGame(expirables.Get("longShort")!);
        // The lake names "long" as its licence, yet "longShort" opens it too, for its 3600
        // seconds, hence one hour after Noon. Having bought powellUnlock does not make that the
        // active licence.
        Assert.Equal(
            (LakeData.LocationStatus.TemporarilyAvailable, "longShort", Noon.AddHours(1)),
            (Save.Lakes.GetLakeStatus(lake), Save.Lakes.ActiveLicenseIDForLake(lake), Save.Lakes.ExpirationDateForLakeLicense(lake))
        );
        Save.Expirables.PurchaseInGame(expirables.Get("long")!);
        Assert.Equal("long", Save.Lakes.ActiveLicenseIDForLake(lake));
        Now = Noon.AddDays(1);
        Assert.Equal((LakeData.LocationStatus.Locked, false), (Save.Lakes.GetLakeStatus(lake), Save.Lakes.HasLicenseForLake(lake)));
    }

    [Fact]
    public void ASecretHotspotStaysWhileItIsKept()
    {
        var lakes = Save.Lakes;
        (bool Discovered, bool Asks, int Day) On(int day) =>
            (
                lakes.HasDiscoveredSecretHotspot(Outing(Noon.AddDays(day))),
                lakes.SecretHotspotNeedsResolution(Outing(Noon.AddDays(day))),
                (lakes.GetDateForSecretHotspot(Outing(Noon.AddDays(day))) - Noon.Date).Days
            );

        // Each triple holds whether the spot is discovered, whether the player must be asked about
        // it, and the day whose hotspot is used, counted from Noon.
        Assert.Equal((false, false, 0), On(0));
        lakes.DiscoverSecretHotspot(Outing(Noon));
        Assert.Equal([(true, false, 0), (false, true, 1)], [On(0), On(1)]);
        lakes.ResolveSecretHotspot(Outing(Noon.AddDays(1)), refreshed: true);
        // Refreshing on day 1 keeps the hotspot of day 0, so the date stays 0 while the outing is
        // on day 1. On day 2 the question comes up again, and a refusal there leaves day 2 with
        // its own date and nothing discovered.
        Assert.Equal([(true, false, 0), (false, true, 2)], [On(1), On(2)]);
        lakes.ResolveSecretHotspot(Outing(Noon.AddDays(2)), refreshed: false);
        Assert.Equal((false, false, 2), On(2));
    }
}
