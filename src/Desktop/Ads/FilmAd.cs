using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// A house film as the template of a house ad. Its record names the "film", and may bring a "title", a "line", a "button" and
/// an "appAction" of its own.
/// </summary>
sealed class FilmAd : MortvaleAdDisplayer
{
    public const string Kind = "film";
    const float Zoom = .7f;

    readonly FilmStage stage;

    FilmAd(HouseFilm film) => stage = new(film, Zoom);

    public static SceneObject Build(ObjectDictionary record, AssetBundle bundle)
    {
        var film = HouseFilm.All.FirstOrDefault(film => film.ID == record.Get<string>(Kind)) ?? HouseFilm.All[0];
        var ad = new FilmAd(film);
        var action = record.Get<string>("appAction") ?? film.AppAction;
        return new Card(record.Get<string>("title") ?? film.Title, ad.Close, gap: 18)
        {
            At = Place.Center(),
            Width = FilmStage.StageWidth * Zoom + 60,
            Padding = new Edges(30, 72, 30, 30),
            Components = { ad },
            Children =
            {
                ad.stage.InBox(),
                new Sentence(record.Get<string>("line") ?? film.Line, 34),
                new Button(record.Get<string>("button") ?? "See the lure", Face.Orange, Icons.Lure, () => ad.Follow(action))
                {
                    Height = 84,
                },
            },
        };
    }

    protected override void OnUpdate() => stage.Seconds += Clock.UnscaledDeltaTime;

    /// <summary>Follows the ad's link and closes the ad, or what the link opens would lie behind it.</summary>
    void Follow(string action)
    {
        PerformCustomAction(action);
        Close();
    }
}
