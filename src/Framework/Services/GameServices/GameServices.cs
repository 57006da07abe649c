using Vantor.Engine;

namespace Vantor;

/// The player's account with the platform of achievements and leaderboards. Signed out, nothing is reported.
public static class GameServices
{
    static readonly List<Action> waiting = [];

    static GameServices() =>
        FreshStart.Add(() =>
        {
            Platform = null;
            waiting.Clear();
        });

    public static IGamePlatform? Platform { get; private set; }
    public static string? PlayerID => Platform?.PlayerID;

    public static bool IsLoggedIn() => PlayerID != null;

    public static void Connect(IGamePlatform platform)
    {
        Platform = platform;
        if (!IsLoggedIn())
            return;
        Action[] due = [.. waiting];
        waiting.Clear();
        Array.ForEach(due, action => action());
    }

    /// Now, or when the player has signed in.
    public static void RunWhenLoggedIn(Action action)
    {
        if (IsLoggedIn())
            action();
        else
            waiting.Add(action);
    }
}
