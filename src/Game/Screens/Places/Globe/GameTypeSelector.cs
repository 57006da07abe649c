/*
 * Builds and fills the dialog of one lake, and closes it. Build assembles the card, the two sides
 * and the entrance animation; Initialize must follow with a lake, since the tournament code reads
 * Lake without a null check. The other part of the class handles switching sides and fetching
 * tournaments, and reads Owner and Lake from here.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// The dialog of a lake on the globe: its picture, the panel for a solo trip, and the way to its records and tournaments.
/// </summary>
public sealed partial class GameTypeSelector : Component
{
    public const string Template = "GameTypeSelector";
    const float FadeSeconds = .25f;

    readonly PlaceCard card = new();

    GameTypeSelector()
    {
        SoloLakeInfo = new MapPanelController(this);
        Leaderboards = new Button("Records", Face.Blue, Icons.Leaderboard, LakeRecords) { At = Place.TopLeft(26, 26), Height = 54 };
    }

    /// <summary>The controller of the globe; null where the dialog is shown alone.</summary>
    public GlobeMapController? Owner { get; private set; }
    public Lake? Lake { get; private set; }
    public MapPanelController SoloLakeInfo { get; }
    public Button Leaderboards { get; }

    public static SceneObject Build()
    {
        var selector = new GameTypeSelector();
        var close = new RoundButton(Icons.Cross, Face.Red, selector.Dismiss, radius: 32) { Name = "Close", At = Place.On(1, 1, -14, -14) };
        // MakeSides also creates the SoloTrip and Tournaments buttons, which are null until then.
        selector.card.Add([.. selector.MakeSides(), selector.Leaderboards, close]);
        var entrance = new Animator();
        entrance.State(
            "Entering",
            new Clip(FadeSeconds) { { "", Change.Opacity, (0, 0), (FadeSeconds, 1) }, { "", Change.X, (0, 90), (FadeSeconds, 0) } }
        );
        return new Column
        {
            Name = Template,
            At = Place.Fill(),
            Components = { selector, new Group(), entrance },
            Children = { selector.card },
        };
    }

    public void Initialize(GlobeMapController? owner, Lake lake, HalvikTournament? tournament = null)
    {
        (Owner, Lake) = (owner, lake);
        // A lake without locations shows the default one.
        card.Show(lake, lake.GetLocations().FirstOrDefault() ?? LakeLocation.DefaultLocation);
        SoloLakeInfo.Initialize(lake);
        // Hidden for a lake that has no leaderboard of tournament points.
        Leaderboards.Shown = VeveduZoz.Instance.AllActions.GetLeaderboards(GameLeaderboards.LeaderboardType.TournamentPoints, lake).Any();
        // Comes last because it may start fetching at once, which needs Owner and Lake.
        InitializeTournaments(tournament);
    }

    public void LakeRecords() => LeaderboardsDialog.Show(SaveGame, Lake);

    public void Dismiss()
    {
        // The owner is told before the object is destroyed. Tournament replies that arrive later
        // are dropped by IsAwaited.
        Owner?.DialogClosed();
        Object.Destroy();
    }
}
