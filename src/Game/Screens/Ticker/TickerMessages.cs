using Vantor;
using Vantor.Orvane;

namespace Halvik;

public sealed record SimpleTickerMessage(string Text) : ITickerMessage
{
    public bool IsValid(SaveGame saveGame) => true;

    public void OnClicked() { }
}

/// <summary>A message that runs an app action when it is clicked.</summary>
public sealed record LinkedTickerMessage(string Text, string AppAction) : ITickerMessage
{
    public bool IsLink => true;

    public bool IsValid(SaveGame saveGame) => true;

    public void OnClicked() => AdvertisingEvents.Instance.ActivateAdvertisingAction("Ticker", AppAction);
}

/// <summary>A message that signs in to the profile when it is clicked.</summary>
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

/// <summary>A message for players of some levels only, both bounds included.</summary>
public sealed record LevelCappedTickerMessage(ITickerMessage Message, int MinLevel, int MaxLevel) : ITickerMessage
{
    public string Text => Message.Text;
    public bool IsLink => Message.IsLink;

    public bool IsValid(SaveGame saveGame) =>
        Message.IsValid(saveGame) && saveGame.GameData.Player.Level is var level && MinLevel <= level && level <= MaxLevel;

    public void OnClicked() => Message.OnClicked();
}
