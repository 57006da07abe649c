using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The player's reputation and what its growth brings. The level is never saved: it follows from the total.</summary>
public sealed class PrestorManager(SaveGame saveGame)
{
    public const string PrestorChangedNotification = "prestorChanged";
    public const string LevelChangedNotification = "levelChanged";
    public const string OldKey = "old";
    public const string NewKey = "new";

    /// <summary>What was paid for each level that was reached since the program started.</summary>
    readonly Dictionary<int, AwardData> payments = [];

    public SaveGame SaveGame { get; } = saveGame;

    /// <summary>What the last change of level gave, for the screen that celebrates it.</summary>
    public AwardData? LastLevelUpReward { get; private set; }

    PlayerData Player => SaveGame.GameData.Player;

    public void AwardPrestor(int amount)
    {
        if (amount > 0)
            SetPrestor((int)Math.Min(int.MaxValue, (long)Player.Prestor + amount));
    }

    public void SetLevel(int newLevel)
    {
        if (newLevel != Player.Level)
            SetPrestor(PrestorCalculator.TotalPrestorForLevel(newLevel));
    }

    public void SetPrestor(int newAmount)
    {
        var (oldAmount, oldLevel) = ((int)Player.Prestor, Player.Level);
        if (newAmount == oldAmount)
            return;
        Player.Prestor = newAmount;
        var newLevel = Player.Level;
        Post(PrestorChangedNotification, oldAmount, newAmount);
        if (newLevel == oldLevel)
            return;
        LastLevelUpReward = ApplyAwardsForLevelUp();
        Post(LevelChangedNotification, oldLevel, newLevel);
        if (newLevel > oldLevel)
            AnalyticsEvents.LevelUp(newLevel);
    }

    void Post(string name, int before, int now) =>
        NotificationCenter.DefaultCenter.PostNotification(name, this, new() { [OldKey] = before, [NewKey] = now });

    /// <summary>Pays the levels that were not paid yet, opens their locations, and returns all that came of it.</summary>
    public AwardData ApplyAwardsForLevelUp()
    {
        var (reward, paidLevel, level) = (new AwardData(), (int)Player.LastLevelUpAwarded, Player.Level);
        if (paidLevel < level)
        {
            // The level is noted first, since reputation among the awards can raise it again.
            Player.LastLevelUpAwarded = level;
            var payment = GetAwardForLevelingUp(paidLevel, level).ApplyWhatFits(SaveGame, "levelUp");
            for (var passed = paidLevel + 1; passed <= level; passed++)
                payments[passed] = payment;
            reward.AddRange(payment);
        }
        foreach (var location in SaveGame.Lakes.UnlockLocations(Player.Level))
            reward.AddLakeLocation(location.ID);
        return reward.AddRange(SaveGame.PlayAwards.CheckAwards() ?? []);
    }

    /// <summary>The awards of all levels passed together, each worked out for its own level.</summary>
    public AwardData GetAwardForLevelingUp(int oldLevel, int newLevel)
    {
        var context = new EvaluatorVariables();
        SaveGame.AddToContext(context);
        AwardData? award = null;
        for (var level = oldLevel + 1; level <= newLevel; level++)
        {
            context[RuleVocabulary.PlayerLevel] = level;
            AwardID.LevelUp.GetAwardData(context, ref award);
        }
        return award ?? [];
    }

    /// <summary>
    /// What the player really got for the levels, without what did not fit into the purse. For levels of an earlier run that is
    /// estimated by the purse as it is now.
    /// </summary>
    public AwardData GetPaidForLevelingUp(int oldLevel, int newLevel)
    {
        var paid = new AwardData();
        for (var level = oldLevel + 1; level <= newLevel; level++)
            foreach (var entry in GetAwardForLevelingUp(level - 1, level))
                if (payments.GetValueOrDefault(level)?.Contains(entry) ?? entry.GetValidity(SaveGame) != AwardEntry.Validity.AlwaysInvalid)
                    paid.Add(entry);
        return paid;
    }

    /// <summary>
    /// Opens the locations of the player's level at the start, also those that an update of the catalogue has added below it.
    /// </summary>
    public void UnlockOnStart() => SaveGame.Lakes.UnlockLocations(Player.Level);
}
