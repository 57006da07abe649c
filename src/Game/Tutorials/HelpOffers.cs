/*
 * Decides from the save and its schedule whether help would be of use while casting, jigging,
 * shopping or viewing the globe, and passes guide lines and dialogs to the TutorialRunner.
 * Sequences with a question share one pattern: Ask goes on to the next step for the first answer
 * and ends the sequence for any other, so the steps behind it run only with the player's consent.
 * Offers to visit the shop also depend on CanBuyNew, so that the player is not sent there for
 * nothing.
 */
using Vantor.Config;
using Vantor.Engine;
using static Halvik.TutorialSteps;
using static Halvik.ZAZMessageKey;
using Name = Halvik.TutorialName;

namespace Halvik;

/// <summary>
/// Offers help to players who seem stuck. `ScheduleManager` counts what leads to an offer, and begins anew when one was made.
/// </summary>
public sealed class HelpOffers(TutorialManager tutorials, TutorialRunner runner, NewcomerPath path)
{
    static VeveduZoz Catalogue => VeveduZoz.Instance;

    public bool IsLocked(Lake lake) => tutorials.SaveGame.Lakes.GetLakeStatus(lake) == LakeData.LocationStatus.Locked;

    /// <summary>
    /// Takes the steps as a function, so dialogs and captured values are put together only when it
    /// is called. The offers may come again; a lasting refusal is recorded by the box that Ask adds
    /// to its question.
    /// </summary>
    void Offer(Tutorial tutorial, string name, Func<IDialogTutorialStep[]> steps) =>
        runner.ShowTutorialMessageSequence(tutorial, name, repeatable: true, steps);

    /// <summary>Asks a question; only the first answer continues the sequence.</summary>
    HideForeverDialogTutorialStep Ask(Tutorial tutorial, string question, string yes, string no) =>
        new(new ConditionalDialogTutorialStep(question, "", yes, no, stepsForA: 1, stepsForB: TutorialRunner.SkipAll), tutorial, tutorials);

    /// <summary>Whether the shop sells the player something new with a tag, so that it is of use to go there.</summary>
    bool CanBuyNew(string tag, Func<IInventoryItem, bool>? isWanted = null) =>
        Array.Exists(
            Catalogue.Store.GetItems(tag),
            offer =>
                Catalogue.Inventory.Get(offer.PrimaryInventoryItem) is { } item
                && !tutorials.SaveGame.Inventory.OwnAny(item.ID)
                && isWanted?.Invoke(item) != false
                && offer.CanPurchase(tutorials.SaveGame)
        );

    /// <summary>
    /// Has no delay, so the shop opens at once, and SkipAll then ends the sequence. The store item
    /// is looked up inside the action, from the save as it is when the player agrees.
    /// </summary>
    InvisibleActionTutorialStep OpenShopOn(IInventoryItem item) =>
        new(() => path.DisplayShop(item.GetStoreItem(tutorials.SaveGame), ShopController.HelpSource), TutorialRunner.SkipAll);

    public void OfferHelpWithCasting(LakeController? lake)
    {
        // Stays silent while a tutorial runs or the guide speaks. The code below relies on a lake
        // that exists and on a selected rod.
        if (
            runner.ActiveTutorial != null
            || ZAZDialog.Speaking != null
            || !lake.Exists()
            || tutorials.CurrentGame?.Player.SelectedRod is not { } rod
        )
            return;
        var (water, hotspot) = (lake.LakeCastArea, lake.LakeCastArea.ActiveHotspot);
        // The near edge of the hotspot decides. At distance 50 with radius 5, a rod of 44 falls
        // short of 45, while one of 45 reaches it and leads to the check for casting help. If the
        // rod is too short but the inner test fails, nothing is offered, since practice would not
        // bring this hotspot within reach.
        if (rod.MaxDistance < water.CastAreas[hotspot].Distance - water.GetHotSpotRadius(hotspot))
        {
            // A new rod is not enough: it must also cast farther than the selected one, or buying
            // it would not solve the problem.
            if (
                tutorials.SaveGame.Schedule.UserProbablyForgotTheyHaveAShortRod
                && tutorials.HasSeenTutorial(Tutorial.AimCast)
                && CanBuyNew("rod", offered => offered is Rod other && other.MaxDistance > rod.MaxDistance)
            )
                Offer(
                    Tutorial.ShortRod,
                    Name.RescueShortRod,
                    () =>
                        [
                            Say(RESCUE_SHORT_ROD),
                            Ask(Tutorial.ShortRod, "Upgrade Your Rod?", "OK", "Later"),
                            OpenShopOn(Catalogue.Inventory.GetDefaultRod()),
                        ]
                );
        }
        else if (tutorials.CurrentGame is { TimedGame: false } && tutorials.SaveGame.Schedule.HotspotNotHitRecently)
        {
            // The lake is captured now but used only after the answer, hence OrNull: if the lake
            // is gone by then, the last step does nothing and still completes.
            Offer(
                Tutorial.RescueHotspot,
                Name.RescueHotspot,
                () =>
                    [
                        Say(RESCUE_HOTSPOT),
                        Ask(Tutorial.RescueHotspot, "Do you want help with casting?", "Yes", "No"),
                        Do(() => lake.OrNull()?.StartHotspotTutorial()),
                    ]
            );
        }
    }

    public void OfferHelpWithJigging(Game outing)
    {
        // The question comes first here, so a refusal skips all the lines. The lure is captured
        // with the offer, so the pattern shown is that lure's even if another is selected
        // meanwhile. Entries A, B and C read "A...B...C".
        if (tutorials.SaveGame.Schedule.JigNotCompletedRecently && outing.Player.SelectedLure is { } lure)
            Offer(
                Tutorial.RescueJigPattern,
                Name.RescueJigging,
                () =>
                    [
                        Ask(Tutorial.RescueJigPattern, "Need help with fish attraction strategies?", "Yes", "No"),
                        Say(RESCUE_JIGGING_1),
                        Say(RESCUE_JIGGING_2, string.Join("...", lure.Pattern)),
                        Say(RESCUE_JIGGING_3),
                        Say(RESCUE_JIGGING_4),
                        Say(RESCUE_JIGGING_5),
                        Say(RESCUE_JIGGING_6),
                        Say(RESCUE_JIGGING_7),
                        Say(RESCUE_JIGGING_8),
                    ]
            );
    }

    /// <summary>Offers help in the shop, unless the player came for the very item.</summary>
    public void OfferHelpInShop(IStoreItem? wanted)
    {
        if (path.JustDisplayedShopThroughTutorial || Wants("currency"))
            return;
        // Does not return after an offer, so the upgrade check below runs in the same call.
        if (tutorials.SaveGame.Schedule.ShouldHavePurchasedLureByNowButHasNot && !Wants("lure") && CanBuyNew("lure"))
            Offer(
                Tutorial.RescueBuyLure,
                Name.RescueBuyLure,
                () =>
                    [
                        Say(RESCUE_BUY_LURE),
                        Ask(Tutorial.RescueBuyLure, "Try a new lure!", "OK", "Later"),
                        OpenShopOn(Catalogue.Inventory.GetDefaultLure()),
                    ]
            );
        // Either a rod or a reel on sale is enough, but having come for either one rules the offer
        // out.
        if (
            tutorials.SaveGame.Schedule.ShouldHavePurchasedUpgradeByNowButHasNot
            && !Wants("rod")
            && !Wants("reel")
            && (CanBuyNew("rod") || CanBuyNew("reel"))
        )
            Offer(
                Tutorial.RescueUpgradeRodReel,
                Name.RescueUpgrade,
                () =>
                    [
                        Say(RESCUE_UPGRADE_1),
                        Say(RESCUE_UPGRADE_2),
                        Ask(Tutorial.RescueUpgradeRodReel, "Upgrade your equipment!", "OK", "Later"),
                        OpenShopOn(Catalogue.Inventory.GetDefaultRod()),
                    ]
            );

        // Without a wanted item every tag test is false, so a plain visit holds back no offer.
        bool Wants(string tag) => wanted?.HasTag(tag) == true;
    }

    public void OfferHelpOnGlobe()
    {
        // Looks one level ahead: at level 4, only a locked freshwater lake with unlock level 5
        // counts. Lakes further ahead bring no offer.
        if (
            !tutorials.HasSeenTutorial(Tutorial.RescueCanBuyLake)
            && tutorials.HasSeenTutorial(Tutorial.Jigging)
            && Catalogue.Lakes.FirstOrDefault(lake => !lake.IsSaltwater && IsLocked(lake) && lake.UnlockLevel == tutorials.Level + 1)
                is { } next
        )
        {
            // CanBuyLake is a separate entry from RescueCanBuyLake, which is tested above and
            // under which the sequence runs.
            tutorials.Mark(Tutorial.CanBuyLake);
            runner.RunSequence(Tutorial.RescueCanBuyLake, Name.RescueCanBuyLake, repeatable: false, [Say(RESCUE_BUY_LAKE, next.Name)]);
        }
        // Does not depend on the lake offer, so one call can ask for both, the lake first.
        if (tutorials.SaveGame.Schedule.HasNotEnteredTournamentRecently)
            runner.ShowZAZTutorialMessage(Tutorial.RescueEnterTournament, Name.RescueTournaments, RESCUE_TOURNAMENTS, repeatable: true);
    }
}
