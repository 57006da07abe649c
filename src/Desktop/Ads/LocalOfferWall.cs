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
/// Stands in for an offerwall: every house film pays each player pearls once a day. Like a real one it keeps the total of all it
/// ever paid them, written down the moment a film has earned it, and the save books the difference whenever it is told.
/// </summary>
public sealed class LocalOfferWall(OfferMode mode) : IOfferWall
{
    public const int PearlsPerFilm = 1;
    const string TotalKey = "total",
        WatchedKey = "watched";

    public static readonly Option<OfferMode> Mode = Option.Choice<OfferMode>("--offers", "the offerwall lists its films, or fails to open");
    public static readonly StandIn StandIn = new(static options => AdDoors.OfferWall = new LocalOfferWall(options.Get(Mode)), Mode);

    /// <summary>For each game the total, and for each film the day when it last paid.</summary>
    ObjectDictionary book = [];

    public event Action<bool>? AvailabilityChanged;
    public event Action? Opened;
    public event Action<string>? ShowFailed;
    public event Action<ObjectDictionary>? Credited;
    public event Action<string>? CreditsFailed;
    public event Action? Closed;

    static string BookFile => DataFolder.File("offerwall.json");
    static int Today => DateOnly.FromDateTime(GameTime.Now.ToLocalTime()).DayNumber;
    ObjectDictionary OwnBook => book.GetChildDictionary(SaveGameExtensions.CurrentSaveID);

    /// <summary>The game's total. It counts on from what the ledger heard of an earlier version, or took over from another game.</summary>
    int Total => Math.Max(OwnBook.Get(TotalKey, 0), SaveGameExtensions.CurrentSaveGame?.TransactionsBase.LastIronSourceTotal ?? 0);

    public void Start(string appKey, string? userID) =>
        ThreadingUtil.Instance.RunLater(() =>
        {
            Keep(() => book = File.Exists(BookFile) ? Json.ParseObject(File.ReadAllText(BookFile)) ?? [] : []);
            TakeOverEarlierBook();
            NotificationCenter.DefaultCenter.AddObserver(GameWillChange, AbstractSaveManager.DataWillReloadNotification);
            NotificationCenter.DefaultCenter.AddObserver(GameHasChanged, AbstractSaveManager.DataDidReloadNotification);
            AvailabilityChanged?.Invoke(mode == OfferMode.On);
        });

    /// <summary>Gives the one book that earlier versions kept to whoever plays, who may have yet to hear of the last films.</summary>
    void TakeOverEarlierBook()
    {
        if (!book.Remove(WatchedKey, out var watched))
            return;
        book[SaveGameExtensions.CurrentSaveID] = new ObjectDictionary { [TotalKey] = book.Get(TotalKey, 0), [WatchedKey] = watched };
        Write();
    }

    /// <summary>The next game must not be told the total of this one.</summary>
    void GameWillChange(Notification note) => Report(OfferWallCredits.Unknown);

    void GameHasChanged(Notification note) => Report(Total);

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

    public void RequestCredits() => ThreadingUtil.Instance.RunLater(() => Report(Total));

    void Report(int total) =>
        Credited?.Invoke(new() { [IronSourceManager.TotalCreditsKey] = total, [IronSourceManager.TotalCreditsFlag] = true });

    public void SetApplicationPaused(bool paused) { }

    public bool HasPaidToday(HouseFilm film) =>
        OwnBook.GetChildDictionary(WatchedKey).Get(film.ID, 0) is var last && last >= Today && last <= Today + 1;

    public void Pay(HouseFilm film)
    {
        if (HasPaidToday(film))
            return;
        var total = Total + PearlsPerFilm;
        var own = book.CreateChildDictionary(SaveGameExtensions.CurrentSaveID);
        own[TotalKey] = total;
        // Earlier versions know one total, which must not be less than any game has heard.
        book[TotalKey] = Math.Max(book.Get(TotalKey, 0), total);
        own.CreateChildDictionary(WatchedKey)[film.ID] = Today;
        Write();
    }

    void Write() => Keep(() => SafeFile.Write(BookFile, Json.Write(book)));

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
