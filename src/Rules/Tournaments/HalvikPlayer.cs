using Vantor.Util;
using TeamPlayer = Vantor.Orvane.TeamPlay.Player;

namespace Halvik;

/// <summary>
/// Reads a player's public profile. Anybody may have written it: what is missing or unreadable has a default, and no count is negative.
/// </summary>
public static class HalvikPlayer
{
    /// <summary>The most fish that are read from a profile, which is more than all lakes together have.</summary>
    const int MostFish = 200;

    public static int GetExperience(TeamPlayer player) => Count(player, "xp");

    public static int GetLevel(TeamPlayer player) => PrestorCalculator.LevelForPrestor(GetExperience(player));

    public static string GetTitle(TeamPlayer player)
    {
        var level = GetLevel(player);
        var title = PrestorCalculator.TitleForLevel(level);
        return level == 0 ? title : $"{title} - {PrestorCalculator.RankForLevel(level)}";
    }

    public static int GetTournamentsEntered(TeamPlayer player) => Count(player, "entered");

    public static int GetTournamentsPlaced(TeamPlayer player) => Count(player, "placed");

    public static int GetTournamentsWon(TeamPlayer player) => Count(player, "won");

    public static int GetTournamentPoints(TeamPlayer player) => Count(player, "points");

    public static PlayerData.PlayerCharacterType GetCharacter(TeamPlayer player) =>
        (PlayerData.PlayerCharacterType)Count(player, "character");

    public static PlayerData.PlayerSkinColor GetSkin(TeamPlayer player) => (PlayerData.PlayerSkinColor)Count(player, "skin");

    /// <summary>Older profiles have none of the three counts below.</summary>
    public static bool HasPlayerHighlights(TeamPlayer player) => player.ProfileData?.ContainsKey("fishcount") == true;

    public static int GetFishCount(TeamPlayer player) => Count(player, "fishcount");

    public static int GetChallengesCompleted(TeamPlayer player) => Count(player, "challenges");

    public static int GetAchievementsUnlocked(TeamPlayer player) => Count(player, "achievements");

    /// <summary>The fish in a profile, without those whose species the catalogue lacks.</summary>
    public static List<FishCaughtData.FishCaughtEntry> GetFish(TeamPlayer player)
    {
        var entries = new List<FishCaughtData.FishCaughtEntry>();
        foreach (var fish in (player.ProfileData.GetList("fish") ?? []).OfType<ObjectDictionary>().Take(MostFish))
        {
            if (VeveduZoz.Instance.Fish.Get(fish.GetStringValue("id", null)) is not { } species)
                continue;
            var scale = fish.Get("scale", 0f);
            var size = new FishSize((FishSize.Level)fish.Get("level", 0), float.IsNaN(scale) ? 0 : scale);
            entries.Add(new(new FishEntry(species, size), null, default, TeamPlayer.PlainName(fish.GetStringValue("name", null) ?? "")));
        }
        return entries;
    }

    public static List<Sponsorship> GetSponsors(TeamPlayer player)
    {
        var owned = player.ProfileData.Get("sponsors", 0UL);
        return [.. Sponsorship.All.Take(Sponsorship.MostInProfile).Where((_, bit) => (owned >> bit & 1) != 0)];
    }

    static int Count(TeamPlayer player, string key) => Math.Max(0, player.ProfileData.Get(key, 0));
}
