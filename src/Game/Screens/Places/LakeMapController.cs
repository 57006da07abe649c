/*
 * Runs the map of one lake: a column of location tiles beside a card with the chosen location's
 * offers. LoadScene takes the lake, the time and the choice from the request's settings, OnCreate
 * fills in what is missing and builds the widgets, and Show refills tiles and card from that
 * state. A new choice and the arrival of the server's time both end in Show, which is also handed
 * to the sale offer. The card's fishing button starts GoFish, which leads on to a solo game.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// The spots of one lake. From here the boat puts out.
public sealed class LakeMapController : SceneController
{
    public const string LoadedNotification = "LakeMapSceneLoaded";
    public const string LakeKey = "lake";
    public const string ReferenceTimeKey = "time";
    public const string SelectedLocationKey = "lastLocation";
    const string ScenePrefix = "MapLake_";

    readonly Column tiles = new(18)
    {
        At = Place.TopLeft(48, 166),
        Width = 1280,
        Align = Align.Stretch,
    };
    readonly PlaceCard card = new();
    LakeLocation? chosen;

    public Lake? Lake { get; private set; }
    public DateTime ReferenceTime { get; private set; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.LakeMap;

    public static SceneRequest Request(Lake lake, DateTime referenceTime, LakeLocation? lastLocation = null) =>
        new(lake.MapScene, LoadedNotification, Settings(lake, referenceTime, lastLocation));

    /// <summary>
    /// LoadScene reads these same keys, so both have to change together. The location may be null,
    /// in which case OnCreate picks the lake's first.
    /// </summary>
    public static ObjectDictionary Settings(Lake lake, DateTime referenceTime, LakeLocation? lastLocation = null) =>
        new()
        {
            [LakeKey] = lake,
            [ReferenceTimeKey] = referenceTime,
            [SelectedLocationKey] = lastLocation,
        };

    /// One scene for each lake that has places.
    public static void RegisterScenes()
    {
        // The lake's name is what stands before "Location" in a place's key, so "XLocation2" gives
        // the scene "MapLake_X". Distinct keeps a lake with several places from being registered
        // repeatedly. Every key must contain the word, or the slice throws.
        foreach (
            var lake in LakePlaces.All.Keys.Select(static place => place[..place.IndexOf("Location", StringComparison.Ordinal)]).Distinct()
        )
            Scenes.Register(ScenePrefix + lake, static scene => scene.Add(new SceneObject("Controller", new LakeMapController())));
    }

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        (Lake, chosen) = (userInfo.Get<Lake>(LakeKey), userInfo.Get<LakeLocation>(SelectedLocationKey));
        ReferenceTime = userInfo.Get(ReferenceTimeKey, GameTime.Now);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // A scene opened without a request has no lake yet, so it is found by the scene's own
        // name. First throws if no lake has this map.
        if (Lake == null)
            LoadScene(SaveGame, Settings(VeveduZoz.Instance.Lakes.First(lake => lake.MapScene == Object.Scene!.Name), GameTime.Now));
        Object.Scene!.Add(
            new Canvas(Lake!.MapScene)
            {
                Children =
                {
                    new Backdrop(),
                    BottomBar.MakeTitle(Lake.Name ?? ""),
                    new Page { Children = { tiles, card } },
                },
            }
        );
        Object.Scene.Add(
            new SceneObject(
                "Overlay",
                new Overlay
                {
                    Owner = this,
                    HasBack = true,
                    HasShop = true,
                }
            )
        );
        // Show relies on a choice being set, so this comes first. The lake needs at least one
        // location.
        chosen ??= Lake.GetLocations()[0];
        Show();
        NotificationCenter.DefaultCenter.AddObserver(ServerTimeReceived, TimeUtil.ServerTimeReceivedNotification);
    }

    /// Until then it may have been another day.
    void ServerTimeReceived(Notification note)
    {
        // The card and the solo game both take this time, so the game starts with the one that the
        // card was last filled with.
        ReferenceTime = GameTime.Now;
        Show();
    }

    void Show()
    {
        var spot = chosen!;
        // Each tile's action captures its own location. Choose then comes back here, so the
        // highlight moves by a refill of the whole column.
        tiles.Fill(
            Lake!.GetLocations(),
            static () => new SpotTile { Height = 196 },
            (tile, one) => tile.Show(one, SaveGame, one == spot, () => Choose(one))
        );
        card.Show(spot, Lake, ReferenceTime, spot.GetFishInLocation(), SaveGame);
        card.Offer(Choices(spot));
    }

    void Choose(LakeLocation spot)
    {
        chosen = spot;
        Show();
    }

    IEnumerable<Widget?> Choices(LakeLocation spot)
    {
        if (SaveGame.Lakes.GetLocationStatus(spot) != LakeData.LocationStatus.Locked)
        {
            yield return PlaceOffers.Make("Go Fish", Face.Orange, Icons.Hook, () => StartRoutine(GoFish(spot)));
            yield break;
        }
        yield return PlaceOffers.Sell(spot.PermanentUnlockID, SaveGame, Face.Orange, "Open now", "unlockLocation", Show);
        yield return PlaceOffers.Closed(spot.UnlockLevel);
    }

    /// What is given and dated now must not be dated 1970.
    IEnumerator GoFish(LakeLocation spot)
    {
        // When the server's time is known, the resource is null, which a using statement accepts,
        // and the loop is skipped. Otherwise the dialog stays until the time arrives and is
        // disposed before the game is made.
        using (TimeUtil.HasServerTime ? null : WaitDialog.During("Asking the harbor clock for the time..."))
            while (!TimeUtil.HasServerTime)
                yield return null;
        if (!SaveGame.Tutorials.TutorialLakeFinished())
            SaveGame.Tutorials.SkipTutorials();
        DownloadingSceneController.StartGameAfterDownload(
            new SoloGame(SaveGame, Lake!, spot, ReferenceTime),
            LevelDownloadAllowance.Always
        );
    }

    public override void EscapePressed() => GotoScene(GlobeMapController.Request(Lake));
}
