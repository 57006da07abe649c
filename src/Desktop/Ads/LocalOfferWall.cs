using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

public enum OfferMode
{
    On,
    Off,
}

/// <summary>
/// Stands in for an offerwall: every house film pays pearls once a day. Like a real one it keeps the total of all it ever paid,
/// written down the moment a film has earned it, and the save books the difference whenever it is told.
/// </summary>
public sealed class LocalOfferWall(OfferMode mode) : IOfferWall
{
    public const int PearlsPerFilm = 1;
    const string TotalKey = "total",
        WatchedKey = "watched";

    public static readonly Option<OfferMode> Mode = Option.Choice<OfferMode>("--offers", "the offerwall lists its films, or fails to open");
    public static readonly StandIn StandIn = new(static options => AdDoors.OfferWall = new LocalOfferWall(options.Get(Mode)), Mode);

    /// <summary>The total, and for each film the day when it last paid.</summary>
    ObjectDictionary book = [];
    int? reportedTotal;

    public event Action<bool>? AvailabilityChanged;
    public event Action? Opened;
    public event Action<string>? ShowFailed;
    public event Action<ObjectDictionary>? Credited;
    public event Action<string>? CreditsFailed;
    public event Action? Closed;

    static string BookFile => DataFolder.File("offerwall.json");
    static int Today => DateOnly.FromDateTime(GameTime.Now.ToLocalTime()).DayNumber;

    public void Start(string appKey, string? userID) =>
        ThreadingUtil.Instance.RunLater(() =>
        {
            Keep(() => book = File.Exists(BookFile) ? Json.ParseObject(File.ReadAllText(BookFile)) ?? [] : []);
            AvailabilityChanged?.Invoke(mode == OfferMode.On);
        });

    public void Show()
    {
        if (OfferList.IsOpen)
            return;
        if (mode == OfferMode.Off)
        {
            ThreadingUtil.Instance.RunLater(() => ShowFailed?.Invoke("the offers are switched off"));
            return;
        }
        // The save's ledger counts from the first total that it hears. That one must be stored at once: after a crash a later
        // total would count as the first, and the pearls between the two would be lost.
        HalvikSaveManager.Instance?.CurrentSaveGame.SaveNow();
        OfferList.Open(this, () => Closed?.Invoke());
        ThreadingUtil.Instance.RunLater(() => Opened?.Invoke());
    }

    public void RequestCredits() =>
        ThreadingUtil.Instance.RunLater(() =>
        {
            var total = book.Get(TotalKey, 0);
            var report = new ObjectDictionary
            {
                [IronSourceManager.CreditsKey] = total - (reportedTotal ?? total),
                [IronSourceManager.TotalCreditsKey] = total,
                [IronSourceManager.TotalCreditsFlag] = reportedTotal == null,
            };
            reportedTotal = total;
            Credited?.Invoke(report);
        });

    public void SetApplicationPaused(bool paused) { }

    internal bool HasPaidToday(HouseFilm film) =>
        book.GetChildDictionary(WatchedKey).Get(film.ID, 0) is var last && last >= Today && last <= Today + 1;

    internal void Pay(HouseFilm film)
    {
        if (HasPaidToday(film))
            return;
        book.CreateChildDictionary(WatchedKey)[film.ID] = Today;
        book[TotalKey] = book.Get(TotalKey, 0) + PearlsPerFilm;
        Keep(() => SafeFile.Write(BookFile, Json.Write(book)));
    }

    void Keep(Action fileWork)
    {
        try
        {
            fileWork();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            CreditsFailed?.Invoke(e.Message);
        }
    }
}
