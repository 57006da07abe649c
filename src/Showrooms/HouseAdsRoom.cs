using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;

namespace Halvik;

/// <summary>
/// A place on a screen that shows the server's house ads, and a picture when there is none. Try `--level` and `--network down`.
/// </summary>
public static class HouseAdsRoom
{
    public static void Build(Scene scene)
    {
        var waiting = new Spinner { At = Place.Center() };
        var still = new Card("Tight lines!")
        {
            At = Place.Center(),
            Width = 760,
            Children = { new Picture("films/perch", 240), new Sentence("No news today. The fish are biting all the same.") },
        };
        var point = new MortvaleAdPoint
        {
            AdPointName = "house",
            LoadingIndicator = waiting,
            StaticAd = still,
        };
        scene.Add(
            new Canvas("HouseAds")
            {
                new Backdrop(),
                new Column
                {
                    At = Place.Fill(new Edges(0, 40, 0, 140)),
                    Components = { point },
                    Children = { waiting, still },
                },
                new Button("Next ad", Face.Blue, Icons.Play, point.RequestAd) { At = Place.Bottom(36) },
            }
        );
    }
}
