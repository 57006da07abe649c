using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Desktop;

public enum AdMode
{
    /// <summary>House films play.</summary>
    Film,

    /// <summary>Every advertisement is over at once, and every reward earned.</summary>
    Ok,
    NoFill,
    Error,

    /// <summary>Nothing is there in advance: a video comes five seconds after the player asked for it.</summary>
    Slow,

    /// <summary>Loads never end, so all that a player can do is cancel the wait.</summary>
    Cancel,
}

/// <summary>Stands in for the advertisers with the game's own house films.</summary>
public sealed class LocalAds : IAdNetwork
{
    const int VideosPerHour = 6;

    public static readonly Option<AdMode> Mode = Option.Choice<AdMode>(
        "--ads",
        "advertisements play (the usual), are over at once, or fail in this way"
    );
    public static readonly StandIn StandIn = new(Connect, Mode);

    /// <summary>When the latest rewarded videos were watched to their end, in real seconds.</summary>
    readonly Queue<double> watched = [];
    readonly List<HouseFilm> unseen = [];
    HouseFilm? lastFilm;

    public LocalAds(AdMode mode)
    {
        Behavior = mode;
        RewardedVideo = new LocalAdPlayer(this, isRewarded: true);
        RewardedVideo.Rewarded += _ => watched.Enqueue(Clock.RealTime);
    }

    static void Connect(Options options)
    {
        AdDoors.Network = new LocalAds(options.Get(Mode));
        FileBundle.TemplateKinds[FilmAd.Kind] = FilmAd.Build;
    }

    /// <summary>How the network behaves. A change counts for the loads that end after it.</summary>
    public AdMode Behavior { get; set; }
    public IFullScreenAd RewardedVideo { get; }

    public TimeSpan RewardedVideoPause
    {
        get
        {
            while (watched.TryPeek(out var time) && Clock.RealTime - time >= TimeSpan.SecondsPerHour)
                watched.Dequeue();
            return watched.Count >= VideosPerHour && Behavior != AdMode.Ok
                ? TimeSpan.FromSeconds(watched.Peek() + TimeSpan.SecondsPerHour - Clock.RealTime)
                : TimeSpan.Zero;
        }
    }

    public IFullScreenAd CreateInterstitial() => new LocalAdPlayer(this, isRewarded: false);

    /// <summary>The film that is shown next. All take their turn before one comes again, and none follows itself.</summary>
    internal HouseFilm NextFilm()
    {
        if (unseen.Count == 0)
            unseen.AddRange(HouseFilm.All.OrderBy(_ => Dice.Next()));
        lastFilm = unseen.First(film => film != lastFilm);
        unseen.Remove(lastFilm);
        return lastFilm;
    }

    /// <summary>An own generator instead of the global one, because advertisements must not change what a seeded run catches.</summary>
    Random Dice => field ??= new(GlobalRandom.NewSeed());
}
