using Vantor.Orvane;

/// One line of the ticker.
public interface ITickerMessage
{
    string Text { get; }

    /// Whether this player may see it now.
    bool IsValid(SaveGame saveGame);
    void OnClicked();
}

public sealed record SimpleTickerMessage(string Text) : ITickerMessage
{
    public bool IsValid(SaveGame saveGame) => true;

    public void OnClicked() { }
}

/// A click runs an app action.
public sealed record LinkedTickerMessage(string Text, string AppAction) : ITickerMessage
{
    public bool IsValid(SaveGame saveGame) => true;

    public void OnClicked() => AdvertisingEvents.Instance.ActivateAdvertisingAction("Ticker", AppAction);
}

/// For the players of some levels only, both bounds included.
public sealed record LevelCappedTickerMessage(ITickerMessage Message, int MinLevel, int MaxLevel) : ITickerMessage
{
    public string Text => Message.Text;

    public bool IsValid(SaveGame saveGame) =>
        Message.IsValid(saveGame) && saveGame.GameData.Player.Level is var level && MinLevel <= level && level <= MaxLevel;

    public void OnClicked() => Message.OnClicked();
}
