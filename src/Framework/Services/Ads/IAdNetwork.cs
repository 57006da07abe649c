using Vantor.Engine;

namespace Vantor.Orvane;

public enum IncentivizedAdResult
{
    Canceled,
    ContentUnavailable,
    NotCompleted,
    Completed,
    NoMoreAvailable,
}

/// Whoever has advertisements to show. The name of the place where one is shown goes along. Answers come once, on any thread.
public interface IAdNetwork
{
    void ShowVideo(string adPoint, Action<IncentivizedAdResult> finished);
    void ShowInterstitial(string adPoint, Action closed);
}

/// The program chooses once who fills the game's advertisements. Without anybody there are none.
public static class AdDoors
{
    static AdDoors() => FreshStart.Add(static () => Network = null);

    public static IAdNetwork? Network { get; set; }
}
