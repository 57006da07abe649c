/*
 * Builds the scene in which a player picks a lake: a grid of tiles beside a card with details and
 * offers. LoadScene remembers the lake the player comes from, OnCreate builds the canvas, and Show
 * fills both tiles and card. Show runs again after a choice, after an unlock and when the server's
 * time arrives, so what is on screen follows from the chosen lake, the catalogue, the save game
 * and the clock. Choices decides which buttons the card offers.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// All lakes, and what they are like today.
public sealed class GlobeMapController : SceneController
{
    public const string SceneName = "GlobeMap";
    public const string LoadedNotification = "GlobeMapSceneLoaded";
    public const string SourceLakeKey = "sourceLake";

    readonly Grid tiles = new(4, 18) { CellSize = new(306, 272), At = Place.TopLeft(48, 166) };
    readonly PlaceCard card = new();
    Lake? chosen;

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.WorldMap;
    protected override string SceneOfGuideMessages => SceneName;

    /// <summary>
    /// Evaluated on each use, so it follows the current catalogue. The tutorial's lake and
    /// inaccessible ones get no tile.
    /// </summary>
    static IEnumerable<Lake> Lakes =>
        VeveduZoz.Instance.Lakes.Where(static lake => !lake.Inaccessible && lake.ID != LakeDatabase.TutorialLakeID);

    public static SceneRequest Request(Lake? sourceLake = null) => new(SceneName, LoadedNotification, Settings(sourceLake));

    /// With the lake that the player comes from.
    public static ObjectDictionary Settings(Lake? sourceLake) => new() { [SourceLakeKey] = sourceLake };

    public static void Build(Scene scene) => scene.Add(new SceneObject("Controller", new GlobeMapController()));

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        // May be null; Show then falls back to the first lake of the grid.
        chosen = userInfo.Get<Lake>(SourceLakeKey);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Object.Scene!.Add(
            new Canvas(SceneName)
            {
                Children =
                {
                    new Backdrop(),
                    BottomBar.MakeTitle("Where to?"),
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
        Show();
        // Until then the weather may be that of another day.
        NotificationCenter.DefaultCenter.AddObserver(ServerTimeReceived, TimeUtil.ServerTimeReceivedNotification);
    }

    protected override void OnStart() => CheckRemoteConfigMessages();

    void ServerTimeReceived(Notification note) => Show();

    void Show()
    {
        // A new catalogue brings new lakes.
        var lake = VeveduZoz.Instance.Lakes.Get(chosen?.ID) ?? Lakes.First();
        // Stores the catalogue's current object in place of the one held before, since the tiles
        // are compared with it to mark the chosen one.
        chosen = lake;
        tiles.Fill(Lakes, static () => new PlaceTile(), (tile, one) => tile.Show(one, SaveGame, one == lake, () => Choose(one)));
        card.Show(lake, lake, GameTime.Now, lake.GetLocations().SelectMany(static spot => spot.GetFishInLocation()), SaveGame);
        card.Offer(Choices(lake));
    }

    void Choose(Lake lake)
    {
        chosen = lake;
        Show();
    }

    /// <summary>
    /// A locked lake offers its unlock and the level that opens it, to a newcomer only the level.
    /// An open lake leads to its map if it is licensed or the player is a newcomer; otherwise the
    /// licence is for sale.
    /// </summary>
    IEnumerable<Widget?> Choices(Lake lake)
    {
        var isNewcomer = !SaveGame.Tutorials.TutorialLakeFinished();
        if (SaveGame.Lakes.GetLakeStatus(lake) == LakeData.LocationStatus.Locked)
        {
            // Bought now, it would stay closed until the first outing.
            if (!isNewcomer)
                yield return PlaceOffers.Sell(lake.PermanentUnlockID, SaveGame, Face.Orange, "Open now", "unlockLake", Show);
            // The level is that of the lake's first location, so a lake needs at least one.
            yield return PlaceOffers.Closed(lake.GetLocations()[0].UnlockLevel);
        }
        // The first licence is a gift that comes with the first outing.
        else if (SaveGame.Lakes.HasLicenseForLake(lake) || isNewcomer)
        {
            yield return PlaceOffers.Make("Choose a spot", Face.Orange, Icons.Map, () => GoTo(lake));
        }
        else
        {
            // Success leads straight on to the map, whereas an unlock above only fills this screen
            // again, as a licence may still be needed.
            yield return PlaceOffers.Sell(lake.License?.GetStoreItem(), SaveGame, Face.Orange, "License", "worldMap", () => GoTo(lake));
        }
    }

    /// <summary>
    /// The request checks spots and licence once more and leads back to the globe if either is
    /// missing.
    /// </summary>
    void GoTo(Lake lake) => GotoScene(LakeMapController.Request(lake, GameTime.Now));

    public override void EscapePressed() => GotoScene(MainMenuController.Request());
}
