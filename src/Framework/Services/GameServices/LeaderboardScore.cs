using System.Globalization;
using Vantor.Engine.Interface;

namespace Vantor;

/// <summary>A row of a board. `metadata` is the tag that the score was submitted with.</summary>
public sealed class LeaderboardScore(long value, string displayName, int rank, string playerID, string? metadata) : IDisposable
{
    Action<Sprite?>? loadAvatarCallback;
    Sprite? loadedAvatar;

    public long Value => value;
    public string DisplayName => displayName;
    public string DisplayRank => rank.ToString(CultureInfo.InvariantCulture);
    public int Rank => rank;
    public string PlayerID => playerID;
    public string? Metadata => metadata;

    /// <summary>Loads the player's picture. Callers who ask while it loads share one request.</summary>
    public void GetAvatar(Action<Sprite?> callback)
    {
        if (loadedAvatar != null)
        {
            callback(loadedAvatar);
            return;
        }
        var isLoading = loadAvatarCallback != null;
        loadAvatarCallback += callback;
        if (!isLoading)
            GameServices.LoadAvatar(PlayerID, FinishLoadAvatar);
    }

    void FinishLoadAvatar(Sprite? avatar)
    {
        var waiting = loadAvatarCallback;
        (loadedAvatar, loadAvatarCallback) = (avatar, null);
        waiting?.Invoke(avatar);
    }

    /// <summary>Releases the picture, which `GameServices` keeps.</summary>
    public void Dispose() => loadedAvatar = null;
}
