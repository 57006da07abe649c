/*
 * Shows one step of a tiered achievement and moves on in place. `Setup` picks the step, fills the
 * texts, stars and picture, and then shows the claim button, the meter or the "Completed" pill. A
 * press runs the inherited `ClaimAward`, which pays `Claimable` and calls `AfterClaim`; here that
 * runs `Setup` again instead of sliding the row away.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// The row of achievements that follow each other, at the step that can be claimed or is being worked for. It has a star for
/// each completed step.
/// </summary>
public sealed class TieredAchievementRow : GenericClaimDialogRow
{
    readonly TieredAchievement achievement;
    readonly Text sponsorName = new("", 21) { Size = new(96, 44), ShrinkToFit = true };
    readonly Pill finished = new("Completed", Icons.Check, Palette.Green, height: 56);

    public TieredAchievementRow(TieredAchievement achievement)
    {
        this.achievement = achievement;
        Location.Shown = false;
        Headline.Add(Stars = new Stars(0, achievement.Actions.Count, 36));
        Extras.Add(finished);
        PictureCell.Gap = 0;
        PictureCell.Add(sponsorName);
        // Runs last, as it writes to the stars, the pill and the sponsor's name.
        Setup();
    }

    public Stars Stars { get; }

    void Setup()
    {
        // A negative index means that there is no such step.
        var (saveGame, claimable, locked) = (achievement.SaveGame, achievement.ClaimableIndex, achievement.InProgressIndex);
        var inProgress = claimable < 0 && locked >= 0;
        finished.Shown = claimable < 0 && locked < 0;
        // A claimable step goes before one in progress: with claimable 1 and locked 2, step 1 is
        // shown. When both are negative, the last step stays on view.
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
        // The index equals the number of steps before the shown one, so a claimable step earns its
        // star only once it is paid: index 2 gives two stars.
        Stars.Value = finished.Shown ? Stars.Most : index;
        ShowPicture(step, inProgress ? Palette.Teal : Palette.Orange);
        if (claimable >= 0)
        {
            // Takes the reward from the chest's own list, matched by ID. If it is not listed,
            // `Claimable` is null and a press does nothing.
            Claimable = RewardChest
                .List(saveGame)
                .Find(reward => reward is EarnedReward { Kind: RewardKind.Achievement } earned && earned.Unclaimed.ID == step.ID);
            ShowClaimButton(Claimable?.Award);
        }
        else if (inProgress)
        {
            // A goal of a single step has no partial progress and shows 0. Otherwise 3 of 12 gives
            // .25, and overshooting stops at 1.
            var fraction = step.MaxSteps > 1 ? Math.Clamp(saveGame.Achievements.GetProgress(step) / step.MaxSteps, 0, 1) : 0;
            ShowProgress(step.Award, (float)fraction, Units.PercentDone(fraction));
        }
        else
        {
            ShowNothingToClaim();
        }
    }

    /// <summary>Shows the sponsor that the step brings, or else a medal.</summary>
    void ShowPicture(EvaluatedAchievement step, Colour ground)
    {
        // Entries that the catalogue does not know as an `Item` are skipped; null when no sponsor
        // is left.
        var sponsor = step
            .Award?.GetInventory()
            .Select(static entry => VeveduZoz.Instance.Inventory.Get<Item>(entry.ItemID))
            .FirstOrDefault(static item => item != null);
        (sponsorName.Shown, sponsorName.Value) = (sponsor != null, sponsor?.Name ?? "");
        Icon.Size = new(sponsor == null ? 66 : 54);
        SetPicture(Icons.Achievements, ground);
        // Must follow `SetPicture`, which tints the icon cream; white leaves the sponsor's own
        // colours as they are.
        if (sponsor == null)
            return;
        (Icon.Colour, PictureCell.Colour) = (Colour.White, Palette.PictureCell);
        sponsor.LoadIcon(Icon.Await());
    }

    /// <summary>
    /// `Claimable` is already null here, so `Setup` can set it to the next step's reward.
    /// </summary>
    protected override void AfterClaim() => Setup();
}
