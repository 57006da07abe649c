using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Gives the automatic awards of the catalogue, each once, as soon as its condition holds.</summary>
public sealed class PlayAwardManager(SaveGame saveGame)
{
    const string Silent = "dontNotify";

    public SaveGame SaveGame { get; } = saveGame;

    PlayAwardData Data => SaveGame.GameData.PlayAwards ??= new();
    static PayoutMatrix Awards => VeveduZoz.Instance.AutoAwards;

    public string[] AwardsNeedingNotification => Data.RewardsNeedingNotification;

    public void SetAwardNotified(string id) => Data.SetNotified(id, true);

    /// <summary>
    /// Gives the awards that are due and returns them; null when there were none. One that does not fit into the purse waits as
    /// a whole for the next check.
    /// </summary>
    public AwardData? CheckAwards()
    {
        AwardData? given = null;
        var context = NewContext();
        foreach (var payout in Awards.GetValidPayouts(context))
        {
            if (Data.HasBeenAwarded(payout.ID))
                continue;
            // The award is marked first, since one that raises the level leads back to this method.
            Data.SetAwarded(payout.ID, true);
            var award = payout.GetAward(context);
            if (award.Count == 0 || !award.ApplyAwards(SaveGame, "autoAward"))
            {
                Data.SetAwarded(payout.ID, false);
                continue;
            }
            Data.SetNotified(payout.ID, payout.Metadata.Contains(Silent));
            (given ??= []).AddRange(award);
        }
        return given;
    }

    /// <summary>What an award gives; null when the catalogue has no such award any more.</summary>
    public AwardData? GetContentForAward(string id) => Awards[id].GetAward(NewContext()) is { Count: > 0 } award ? award : null;

    public void WillSaveForPause() => Data.RemoveIDsExcept(Awards.GetAllPayouts().Select(payout => payout.ID).ToHashSet());

    EvaluatorVariables NewContext()
    {
        var context = new EvaluatorVariables();
        SaveGame.AddToContext(context);
        return context;
    }
}
