using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;

/// <summary>
/// The row of achievements that follow each other, at the step that can be claimed or is being worked for. It has a star for
/// each completed step.
/// </summary>
public sealed class TieredAchievementRow : GenericClaimDialogRow
{
    readonly TieredAchievement achievement;
    readonly Picture sponsorPicture = new() { Size = new(66) };
    readonly Text sponsorName = new("", 22) { Size = new(116, 56), ShrinkToFit = true };
    readonly Column sponsor;
    readonly Pill finished = new("Completed", Icons.Check, Palette.Green, height: 56);

    public TieredAchievementRow(TieredAchievement achievement)
    {
        this.achievement = achievement;
        Location.Shown = false;
        Headline.Add(Stars = new Stars(0, achievement.Actions.Count, 36));
        Extras.Add([sponsor = new Column(0) { sponsorPicture, sponsorName }, finished]);
        Setup();
    }

    public Stars Stars { get; }

    void Setup()
    {
        var (saveGame, claimable, locked) = (achievement.SaveGame, achievement.ClaimableIndex, achievement.InProgressIndex);
        var inProgress = claimable < 0 && locked >= 0;
        finished.Shown = claimable < 0 && locked < 0;
        var index =
            claimable >= 0 ? claimable
            : inProgress ? locked
            : achievement.Actions.Count - 1;
        var step = achievement.Actions[index];
        if (achievement.GetMetadata(index) is not { } metadata)
        {
            EngineLog.Write(LogLevel.Info, $"Could not find metadata for achievement {step.AchievementID}");
            Shown = false;
            return;
        }
        (Title.Value, Description.Value) = (
            metadata.Name,
            inProgress ? Units.Translate(metadata.UnachievedDescription) : metadata.Description
        );
        Stars.Value = finished.Shown ? Stars.Most : index;
        SetPicture(Icons.Achievements, inProgress ? Palette.Teal : Palette.Orange);
        ShowSponsorship(step);
        if (claimable >= 0)
        {
            Claimable = RewardChest
                .List(saveGame)
                .Find(reward => reward is EarnedReward { Kind: RewardKind.Achievement } earned && earned.Unclaimed.ID == step.ID);
            ShowClaimButton(Claimable?.Award);
        }
        else if (inProgress)
        {
            var fraction = step.MaxSteps > 1 ? Math.Clamp(saveGame.Achievements.GetProgress(step) / step.MaxSteps, 0, 1) : 0;
            ShowProgress(step.Award, (float)fraction, Units.PercentDone(fraction));
        }
        else
        {
            ShowNothingToClaim();
        }
    }

    void ShowSponsorship(EvaluatedAchievement step)
    {
        var item = step
            .Award?.GetInventory()
            .Select(static entry => VeveduZoz.Instance.Inventory.Get<Item>(entry.ItemID))
            .FirstOrDefault(static item => item != null);
        (sponsor.Shown, sponsorName.Value) = (item != null, item?.Name ?? "");
        item?.LoadIcon(sponsorPicture.Await());
    }

    protected override void AfterClaim() => Setup();
}
