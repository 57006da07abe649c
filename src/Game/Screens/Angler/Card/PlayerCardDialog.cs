/*
 * Fills the player card from a player's public profile. Show queues the dialog and has Initialize
 * run on it once it is made; LoadAndShowPlayer waits for a player to be fetched and then goes the
 * same way. Initialize settles IsLocalPlayer first, since the steps after it use that to decide
 * what to show. A drawn portrait appears at once and gives way to a loaded picture if one arrives.
 */
using System.Globalization;
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using TeamPlayer = Vantor.Orvane.TeamPlay.Player;

namespace Halvik;

/// <summary>One angler as everybody sees them. It knows only the public profile, also of the player's own angler.</summary>
public sealed partial class PlayerCardDialog : Dialog
{
    public const string Template = "PlayerCard";

    /// <summary>
    /// Set once a loaded picture is on the card, so that a later SetCharacterInfo does not put the
    /// drawn portrait back over it.
    /// </summary>
    bool hasLoadedAvatar;

    public bool IsLocalPlayer { get; private set; }

    static SaveGame CurrentSave => (SaveGame)Vantor.Saving.SaveGameExtensions.CurrentSaveGame!;
    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    /// <summary>Shows a player's card. `editable` counts on the player's own only.</summary>
    public static void Show(TeamPlayer player, bool editable = false) =>
        Messages.QueueMessage(new PrefabDialogMessage(Template, made => made.Require<PlayerCardDialog>().Initialize(player, editable)));

    /// <summary>
    /// Loads a player and shows their card. `loadPlayer` calls back with the player or with null; when the wait dialog was
    /// closed by then, nothing is shown.
    /// </summary>
    public static void LoadAndShowPlayer(Action<Action<TeamPlayer?>> loadPlayer)
    {
        // Shared by the two callbacks below: closing the wait dialog sets it, and the arriving
        // player reads it.
        var isCancelled = false;
        var wait = WaitDialog.During("Loading Player Profile...", cancelled: () => isCancelled = true);
        // Called only after the wait dialog exists, so that even a loader which calls back at once
        // finds something to dispose of.
        loadPlayer(player =>
        {
            if (isCancelled)
                return;
            wait.Dispose();
            if (player != null)
                Show(player);
            else
                Messages.QueueAlert("Sorry, this player has not shared their profile.", "Player Not Found");
        });
    }

    public void Initialize(TeamPlayer player, bool editable)
    {
        // Has to come before the other steps, which read it for the buttons, the picture, the
        // texts and the tournaments.
        IsLocalPlayer = player == player.Session.LocalPlayer;
        EditButton.Shown = IsLocalPlayer && editable;
        ShowLevel(player);
        // Goes before LoadAvatar, so that the card has a face while a picture loads, and keeps it
        // if none comes.
        SetCharacterInfo(HalvikPlayer.GetCharacter(player), HalvikPlayer.GetSkin(player), player.Name);
        LoadAvatar(player);
        ShowHighlights(player);
        ShowFish(player);
        ShowTournaments(player);
        ShowSponsors(player);
    }

    void ShowLevel(TeamPlayer player)
    {
        var (level, experience) = (HalvikPlayer.GetLevel(player), HalvikPlayer.GetExperience(player));
        Border.Level = Level.Level = level;
        Level.Progress = progress.Value = PrestorCalculator.CurrentLevelProgressForExperience(experience);
        TitleText = HalvikPlayer.GetTitle(player);
        // The second number is the total for the next level, not what is still missing: 1200 with
        // 1500 needed reads "1,200/1,500" in an English culture.
        Experience.Value = string.Create(
            CultureInfo.CurrentCulture,
            $"{experience:N0}/{PrestorCalculator.TotalPrestorForLevel(level + 1):N0}"
        );
        ringButton.Shown = nextLevelButton.Shown = IsLocalPlayer;
    }

    public void SetCharacterInfo(PlayerData.PlayerCharacterType character, PlayerData.PlayerSkinColor skin, string name)
    {
        PlayerName.Value = Text.AsWritten(name);
        if (!hasLoadedAvatar)
            Border.PlayerFace.Sprite = AnglerPortraits.Of(character, skin);
    }

    /// <summary>Loads the player's picture from the game services, as the social network has none.</summary>
    void LoadAvatar(TeamPlayer player)
    {
        // The player's own picture needs a login to the game services. Another player's needs
        // their consent to show it and a known ID; if either is missing, the drawn portrait stays.
        if (IsLocalPlayer)
        {
            if (GameServices.IsLoggedIn())
                GameServices.LoadPlayerAvatar(SetPlayerFace);
        }
        else if (player.DisplaySocialImage && player.GetSocialNetworkID(SocialNetwork.GooglePlus) is { } id)
        {
            GameServices.LoadAvatar(id, SetPlayerFace);
        }
    }

    /// <summary>
    /// Receives the loaded picture, possibly after the card has closed. A null picture or a closed
    /// card changes nothing.
    /// </summary>
    public void SetPlayerFace(Sprite? face)
    {
        if (face != null && this.Exists())
            (Border.PlayerFace.Sprite, hasLoadedAvatar) = (face, true);
    }

    void ShowHighlights(TeamPlayer player)
    {
        // Hides the heading as well, which hangs in this row. The figures are filled in either
        // way.
        PlayerHighlights.Shown = HalvikPlayer.HasPlayerHighlights(player);
        TotalFish.Value = $"{HalvikPlayer.GetFishCount(player)}";
        ChallengesCompleted.Value = $"{HalvikPlayer.GetChallengesCompleted(player)}";
        AchievementsEarned.Value = $"{HalvikPlayer.GetAchievementsUnlocked(player)}";
    }

    void ShowFish(TeamPlayer player)
    {
        var fish = HalvikPlayer.GetFish(player);
        (NoFish.Shown, FishList.Shown) = (fish.Count == 0, fish.Count > 0);
        NoFishText.Value = IsLocalPlayer
            ? "You haven't caught anything \nyet! Go out and fish!"
            : "Sorry, something happened to\nthis player's data. their data\nwill be refreshed when they\nenter their next tournament.";
        FishList.Fill(
            fish.OrderByDescending(static entry => entry.Fish),
            static () => new PlayerCardDialogFishRow(),
            static (row, entry) => row.SetFish(entry)
        );
    }

    void ShowTournaments(TeamPlayer player)
    {
        // Hidden only on the player's own card below the unlock level; other players' cards show
        // it at any level.
        TournamentInfo.Shown = !IsLocalPlayer || HalvikPlayer.GetLevel(player) >= TeamPlay.TournamentsUnlockLevel;
        var entered = HalvikPlayer.GetTournamentsEntered(player);
        TournamentsEntered.Value = $"{entered}";
        // The share of entered tournaments in which the player was placed. None entered gives 0
        // without a division, and the cast keeps the fraction: 3 of 4 is .75, and 1 of 200 is .005
        // and reads "< 1%". The share is capped at 1 in case more were placed than entered.
        TournamentsPlaced.Value = (entered == 0 ? 0 : (double)HalvikPlayer.GetTournamentsPlaced(player) / entered) switch
        {
            0 => "0",
            < .01 => "< 1%",
            var share => Units.Percent(Math.Min(1, share)),
        };
        TournamentsWon.Value = $"{HalvikPlayer.GetTournamentsWon(player)}";
        TournamentPoints.Value = $"{HalvikPlayer.GetTournamentPoints(player)}";
    }

    void ShowSponsors(TeamPlayer player)
    {
        var owned = HalvikPlayer.GetSponsors(player);
        // Each sponsor adds the same share, so three of them give three times SponsorShare.
        CurrentSponsorBonus.Value = Units.Percent(owned.Count * UnclaimedAwardsManager.SponsorShare);
        // Lists the sponsors the player lacks too; each cell is told whether its sponsor is owned.
        SponsorList.Fill(
            Sponsorship.All,
            static () => new PlayerCardSponsorCell(),
            (cell, sponsor) => cell.Initialize(sponsor, owned.Contains(sponsor))
        );
    }

    /// <summary>
    /// This card closes because it would go on showing the old name and look. The appearance dialog
    /// is told to bring up the card again when it is done.
    /// </summary>
    public void EditPlayer()
    {
        CharacterAppearanceDialog.Show(CurrentSave, redisplayPlayerCard: true, initial: false);
        Dismiss();
    }

    public void DisplayNextLevelInfo()
    {
        // The information comes from the current save, which says nothing about another player, so
        // the check stands here even though their card hides both buttons.
        if (IsLocalPlayer)
            RewardNotificationDialog.DisplayNextLevelInfo(CurrentSave);
    }
}
