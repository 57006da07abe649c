using Vantor;
using Vantor.Orvane;

/// One line of the ticker.
public interface ITickerMessage
{
    string Text { get; }

    /// Whether this player may see it now.
    bool IsValid(SaveGame saveGame);

    /// A click does something.
    bool IsLink => false;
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
    public bool IsLink => true;

    public bool IsValid(SaveGame saveGame) => true;

    public void OnClicked() => AdvertisingEvents.Instance.ActivateAdvertisingAction("Ticker", AppAction);
}

/// A click signs in to the profile.
public sealed record ProfileTickerMessage(string Text) : ITickerMessage
{
    public bool IsLink => true;

    public bool IsValid(SaveGame saveGame) => !GameServices.IsLoggedIn();

    public void OnClicked()
    {
        if (!GameServices.IsLoggedIn())
            GameServices.AuthenticateOrExplain();
    }
}

/// For the players of some levels only, both bounds included.
public sealed record LevelCappedTickerMessage(ITickerMessage Message, int MinLevel, int MaxLevel) : ITickerMessage
{
    public string Text => Message.Text;
    public bool IsLink => Message.IsLink;

    public bool IsValid(SaveGame saveGame) =>
        Message.IsValid(saveGame) && saveGame.GameData.Player.Level is var level && MinLevel <= level && level <= MaxLevel;

    public void OnClicked() => Message.OnClicked();
}
