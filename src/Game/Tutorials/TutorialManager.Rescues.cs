/*
 * Decides when a player is offered help with casting, jigging, shopping or the globe map. Step
 * calls the OfferHelp methods when the matching screen or phase is reported, and they weigh
 * SaveGame.Schedule against the player's gear, level and seen tutorials. Offer then passes on a
 * step generator, and CanStartTutorial has the last word before those steps are built. The
 * casting, jigging and shop offers open with a question from Ask; the globe map gives plain
 * messages.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using static ZAZMessageKey;

/// Offers to players who seem stuck. The schedule counts what leads to them, and counts afresh when one has been made.
public sealed partial class TutorialManager
{
    /// <summary>
    /// Being repeatable, an offer is not marked as seen when its sequence ends, so it can come
    /// again until the player stops it with the hide-forever box.
    /// </summary>
    void Offer(Tutorial tutorial, string name, Func<IDialogTutorialStep[]> steps) =>
        ShowTutorialMessageSequence(tutorial, name, repeatable: true, steps);

    /// Only the first answer goes on.
    HideForeverDialogTutorialStep Ask(Tutorial tutorial, string question, string yes, string no) => Ask(tutorial, question, "", yes, no);

    /// What the guide thinks and what she asks are one message.
    HideForeverDialogTutorialStep Ask(Tutorial tutorial, ZAZMessageKey[] thoughts, string question, string yes, string no) =>
        Ask(tutorial, string.Join("<br>", thoughts.Select(static key => TutorialScript.Instance[key]?.Message)), question, yes, no);

    /// <summary>
    /// SkipAll carries the index past the end of the sequence, so no later step runs. The presenter
    /// counts in long, so adding int.MaxValue does not overflow.
    /// </summary>
    HideForeverDialogTutorialStep Ask(Tutorial tutorial, string message, string title, string yes, string no) =>
        new(new ConditionalDialogTutorialStep(message, title, yes, no, stepsForA: 1, stepsForB: SkipAll), tutorial, this);

    /// Nobody is sent to the shop for what it does not sell them yet.
    bool CanBuyNew(string tag, Func<IInventoryItem, bool>? isWanted = null) =>
        Array.Exists(
            Catalogue.Store.GetItems(tag),
            offer =>
                Catalogue.Inventory.Get(offer.PrimaryInventoryItem) is { } item
                && !SaveGame.Inventory.OwnAny(item.ID)
                && isWanted?.Invoke(item) != false
                && offer.CanPurchase(SaveGame)
        );

    /// <summary>
    /// The store item is looked up when the step runs, not when the sequence is built.
    /// </summary>
    InvisibleActionTutorialStep OpenShopOn(IInventoryItem item) =>
        new(() => DisplayShop(item.GetStoreItem(SaveGame), "remindertutorial"), SkipAll);

    /// <summary>
    /// Step calls this last for the loadout, so a tutorial begun just before it, or a guide still
    /// speaking, holds it back.
    /// </summary>
    void OfferHelpWithCasting(LakeController? lake)
    {
        if (ActiveTutorial != null || ZAZDialog.Speaking != null || !lake.Exists() || CurrentGame?.Player.SelectedRod is not { } rod)
            return;
        var (water, hotspot) = (lake.LakeCastArea, lake.LakeCastArea.ActiveHotspot);
        // Measures to the near edge of the hotspot, not its centre: at distance 50 with radius 5,
        // a rod of 44 falls short and one of 45 reaches. A short rod rules out the casting lesson
        // below even when no rod is offered.
        if (rod.MaxDistance < water.CastAreas[hotspot].Distance - water.GetHotSpotRadius(hotspot))
        {
            // ShortRod has no rule of its own in CanStartTutorial, so what makes it fit is tested
            // here.
            if (
                SaveGame.Schedule.UserProbablyForgotTheyHaveAShortRod
                && HasSeenTutorial(Tutorial.AimCast)
                && CanBuyNew("rod", offered => offered is Rod other && other.MaxDistance > rod.MaxDistance)
            )
                Offer(
                    Tutorial.ShortRod,
                    Name.RescueShortRod,
                    () =>
                        [
                            Ask(Tutorial.ShortRod, [RESCUE_SHORT_ROD], "Upgrade Your Rod?", "OK", "Later"),
                            OpenShopOn(Catalogue.Inventory.GetDefaultRod()),
                        ]
                );
        }
        else if (CurrentGame is SoloGame && SaveGame.Schedule.HotspotNotHitRecently)
        {
            // CanStartTutorial narrows this to levels 2 to 5 with AimCast seen. The lake may be
            // gone when the player answers, hence OrNull inside the step.
            Offer(
                Tutorial.RescueHotspot,
                Name.RescueHotspot,
                () =>
                    [
                        Ask(Tutorial.RescueHotspot, [RESCUE_HOTSPOT], "Do you want help with casting?", "Yes", "No"),
                        Do(() => lake.OrNull()?.StartHotspotTutorial()),
                    ]
            );
        }
    }

    void OfferHelpWithJigging(Game outing)
    {
        // The lure is captured now, so a later change of lure does not alter which pattern is
        // told. Parts A, B, C read A...B...C.
        if (SaveGame.Schedule.JigNotCompletedRecently && outing.Player.SelectedLure is { } lure)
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

    /// Nobody is told to buy what they came for.
    void OfferHelpInShop(IStoreItem? wanted)
    {
        // A shop that a tutorial opened must not answer with another offer. Step clears the flag
        // after this check.
        if (JustDisplayedShopThroughTutorial || Wants("currency"))
            return;
        // Lures come first: while their message is on screen, CanStartTutorial refuses the rod and
        // reel offer below.
        if (SaveGame.Schedule.ShouldHavePurchasedLureByNowButHasNot && !Wants("lure") && CanBuyNew("lure"))
            Offer(
                Tutorial.RescueBuyLure,
                Name.RescueBuyLure,
                () =>
                    [
                        Ask(Tutorial.RescueBuyLure, [RESCUE_BUY_LURE], "Try a new lure!", "OK", "Later"),
                        OpenShopOn(Catalogue.Inventory.GetDefaultLure()),
                    ]
            );
        // Wanting either a rod or a reel blocks the offer, while one new item of either kind is
        // enough to make it.
        if (
            SaveGame.Schedule.ShouldHavePurchasedUpgradeByNowButHasNot
            && !Wants("rod")
            && !Wants("reel")
            && (CanBuyNew("rod") || CanBuyNew("reel"))
        )
            Offer(
                Tutorial.RescueUpgradeRodReel,
                Name.RescueUpgrade,
                () =>
                    [
                        Ask(Tutorial.RescueUpgradeRodReel, [RESCUE_UPGRADE_1, RESCUE_UPGRADE_2], "Upgrade your equipment!", "OK", "Later"),
                        OpenShopOn(Catalogue.Inventory.GetDefaultRod()),
                    ]
            );

        // With no wanted item this is false for each tag, so nothing is held back.
        bool Wants(string tag) => wanted?.HasTag(tag) == true;
    }

    void OfferHelpOnGlobe()
    {
        // Looks one level ahead: at level 4 it names a locked freshwater lake that unlocks at 5.
        // The seen check stands here because a sequence of ready-made messages does not ask
        // CanStartTutorial.
        if (
            !HasSeenTutorial(Tutorial.RescueCanBuyLake)
            && HasSeenTutorial(Tutorial.Jigging)
            && Catalogue.Lakes.FirstOrDefault(lake => !lake.IsSaltwater && IsLocked(lake) && lake.UnlockLevel == Level + 1) is { } next
        )
        {
            // Marked at once, so the general message about locked lakes does not follow when that
            // lake is opened.
            Mark(Tutorial.CanBuyLake);
            ShowTutorialMessageSequence(
                Tutorial.RescueCanBuyLake,
                Name.RescueCanBuyLake,
                [Say(RESCUE_BUY_LAKE, next.Name)],
                0,
                null,
                repeatable: false
            );
        }
        if (SaveGame.Schedule.HasNotEnteredTournamentRecently)
            ShowZAZTutorialMessage(Tutorial.RescueEnterTournament, Name.RescueTournaments, RESCUE_TOURNAMENTS, repeatable: true);
    }
}
