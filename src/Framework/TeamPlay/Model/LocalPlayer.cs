using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

public enum LocalPlayerRegistrationState
{
    /// <summary>The server has not been asked yet.</summary>
    Unknown,

    /// <summary>The server does not know the key.</summary>
    NewPlayer,
    ExistingPlayer,
}

/// <summary>The player on this device.</summary>
public sealed class LocalPlayer(TeamPlaySession session, ulong playerID) : Player(session, playerID)
{
    /// <summary>The secret of the login. It is for the server only and must never be logged.</summary>
    public string? PlayerKey { get; internal set; }
    public LocalPlayerRegistrationState RegistrationState { get; internal set; }
    public bool TestPlayer { get; set; } = IsOnTestDevice;

    /// <summary>Whether this is a test device. Simulated outings have a save game but no device.</summary>
    public static bool IsOnTestDevice => NativeBridge.Instance != null && TestDevice.IsTestDevice();

    /// <summary>Whether the server has another profile text.</summary>
    internal bool ProfileDataDirty { get; set; }

    public new string Name
    {
        get => base.Name;
        set => base.Name = value;
    }

    /// <summary>The profile as a text; `Player` has it in parsed form.</summary>
    public new string? ProfileData
    {
        get => RawProfileData;
        set
        {
            if (value != RawProfileData)
                (RawProfileData, ProfileDataDirty) = (value, true);
        }
    }

    public void SetSocialNetworkID(SocialNetwork network, string? id, bool isMain) =>
        Networks.Set(
            new SocialID(
                network,
                string.IsNullOrEmpty(id) ? throw new ArgumentException("Social network ID must not be empty", nameof(id)) : id,
                isMain
            )
        );

    public bool RemoveSocialNetworkID(SocialNetwork network) => Networks.Remove(network);

    public void Register(string playerKey, TeamPlayCallback<LocalPlayer>? callback)
    {
        if (string.IsNullOrEmpty(Name))
            throw new InvalidOperationException("Name is empty");
        if (string.IsNullOrEmpty(playerKey))
            throw new ArgumentException("playerKey must be set");
        ProfileDataDirty = false;
        Session.Register(playerKey, callback);
    }

    public void UpdateProfile(TeamPlayCallback<LocalPlayer>? callback) => Session.UpdateProfile(callback);
}
