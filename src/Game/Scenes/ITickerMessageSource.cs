namespace Halvik;

/// <summary>Gives the ticker its messages, one at a time.</summary>
public interface ITickerMessageSource
{
    /// <summary>The next message; null when the source has nothing to say just now.</summary>
    ITickerMessage? NextMessage(SaveGame saveGame);
}

/// <summary>One line of the ticker.</summary>
public interface ITickerMessage
{
    string Text { get; }

    /// <summary>Whether this player may see it now.</summary>
    bool IsValid(SaveGame saveGame);

    /// <summary>Whether a click on the message does something.</summary>
    bool IsLink => false;
    void OnClicked();
}
