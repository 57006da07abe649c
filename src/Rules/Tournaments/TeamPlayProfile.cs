using System.Numerics;
using Vantor;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>What other players see of this one. The server gets it whenever it has changed.</summary>
public sealed class TeamPlayProfile(TeamPlay teamPlay)
{
    /// <summary>The name of a player without one, as the server needs a name.</summary>
    const string NameOfTheNameless = "Angler";
    const int FishPerLake = 5;

    /// <summary>Whether something has changed that the server has not stored yet.</summary>
    bool localPlayerDirty;

    SaveGame SaveGame => teamPlay.SaveGame;
    PlayerData PlayerData => SaveGame.GameData.Player;
    TeamPlayData Data => SaveGame.GameData.TeamPlay;
    TeamPlaySession Session => teamPlay.Session;

    public string CreateProfileData()
    {
        var fish = SaveGame.GameData.Fish;
        if (fish.InterestingFish.Count > FishPerLake * VeveduZoz.Instance.Lakes.Count())
            fish.TrimInterestingFish();
        var profile = new ObjectDictionary
        {
            ["xp"] = (int)PlayerData.Prestor,
            ["entered"] = PlayerData.TournamentsEntered,
            ["placed"] = PlayerData.TournamentsPlaced,
            ["won"] = PlayerData.TournamentsWon,
            ["points"] = PlayerData.GetLakeTournamentPoints(null),
            ["sponsors"] = SponsorMask(),
            ["fish"] = fish
                .InterestingFish.Select(static record => new ObjectDictionary
                {
                    ["id"] = record.Fish.FishID,
                    ["level"] = (int)record.Fish.Level,
                    ["scale"] = record.Fish.Scale,
                    ["name"] = record.LegendaryName,
                })
                .ToList<object?>(),
        };
        if (PlayerData.Character != PlayerData.PlayerCharacterType.Undefined)
            profile["character"] = (int)PlayerData.Character;
        profile["skin"] = (int)PlayerData.SkinColor;
        profile["fishcount"] = fish.FishCount.Values.Sum();
        profile["achievements"] = BitOperations.PopCount(SaveGame.GameData.Achievements.UnlockedAchievementSet);
        profile["challenges"] = PlayerData.ChallengesCompleted;
        return profile.ToJson();
    }

    /// <summary>The player's sponsorships as bits: bit n is the catalogue's sponsorship n.</summary>
    ulong SponsorMask() =>
        Sponsorship
            .All.Take(Sponsorship.MostInProfile)
            .Select((sponsor, bit) => SaveGame.Inventory.OwnAny(sponsor.ID) ? 1UL << bit : 0)
            .Aggregate(0UL, static (mask, bit) => mask | bit);

    /// <summary>Brings the player's profile up to date. What has changed goes to the server with the next update.</summary>
    public LocalPlayer RefreshLocalPlayer()
    {
        var player = Session.LocalPlayer;
        localPlayerDirty |= CopyProfile(player);
        return player;
    }

    /// <summary>
    /// Sends the profile to the server if it has changed. Before the login was answered the callback gets neither a response
    /// nor a player.
    /// </summary>
    public void UpdateProfileIfNecessary(TeamPlayCallback<LocalPlayer>? callback, bool registerIfNecessary)
    {
        var player = Session.LocalPlayer;
        localPlayerDirty |= CopyProfile(player) | CopyNetworks(player);
        var isNew = player.RegistrationState == LocalPlayerRegistrationState.NewPlayer;
        if (!teamPlay.HasAnswer)
            callback?.Invoke(null, null);
        else if (isNew && (localPlayerDirty || registerIfNecessary))
            player.Register(teamPlay.PlayerKey, Answered);
        else if (localPlayerDirty)
            player.UpdateProfile(Answered);
        else if (callback != null)
        {
            Log.D("Not necessary to update profile");
            callback(null, player);
        }

        void Answered(Response<LocalPlayer>? response, LocalPlayer? answered)
        {
            if (response?.Error?.Type == ErrorType.PlayerAlreadyExists && isNew)
            {
                isNew = false;
                Session.Login(teamPlay.PlayerKey, 0, Data.NotificationKey, LoggedInAgain);
                return;
            }
            if (response?.Error != null)
                EngineLog.Write(Network.IsCutOff ? LogLevel.Warning : LogLevel.Error, $"response = {response}");
            else if (answered != null)
            {
                Log.D("Update profile succeeded!");
                (localPlayerDirty, Data.PlayerID) = (false, answered.PlayerID);
            }
            callback?.Invoke(response, answered);
        }

        void LoggedInAgain(Response<LocalPlayer>? response, LocalPlayer? known)
        {
            if (response?.Error != null || known?.RegistrationState != LocalPlayerRegistrationState.ExistingPlayer)
            {
                callback?.Invoke(response, known);
                return;
            }
            Data.PlayerID = known.PlayerID;
            // The login has overwritten name and profile with the server's old ones.
            CopyProfile(known);
            known.UpdateProfile(Answered);
        }
    }

    /// <summary>Copies the profile into the player and tells whether anything changed.</summary>
    bool CopyProfile(LocalPlayer player)
    {
        var before = (player.Name, player.ProfileData, player.DisplaySocialImage);
        var name = string.IsNullOrWhiteSpace(PlayerData.PlayerName) ? NameOfTheNameless : PlayerData.PlayerName;
        return before != ((player.Name, player.ProfileData, player.DisplaySocialImage) = (name, CreateProfileData(), Data.ShareAvatar));
    }

    static bool CopyNetworks(LocalPlayer player)
    {
        var before = player.GetSocialNetworkIDs();
        if (TeamPlay.SignInProvider is Vantor.Saving.IdentityProviderFacebook { Authenticated: true, Identity: { Length: > 0 } identity })
            player.SetSocialNetworkID(SocialNetwork.Facebook, identity, isMain: true);
        if (!GameServices.IsLoggedIn())
            player.RemoveSocialNetworkID(SocialNetwork.GooglePlus);
        else if (GameServices.PlayerID is { Length: > 0 } id)
            player.SetSocialNetworkID(SocialNetwork.GooglePlus, id, isMain: false);
        return !before.SequenceEqual(player.GetSocialNetworkIDs());
    }
}
