/*
 * Plays out what happens to fish kept in timed slots: redeeming a ripe one, paying Pearls for an
 * unripe one, discarding it, buying slots and watching videos. A test installs prices through
 * OpenSlots, puts fish into slots with a chosen wait, and opens the dialog. It then drives the
 * interface with text commands given to Play and compares balances, slots and the count of claim
 * notifications. Expected Silver is read with Worth before redeeming, because the fish has left
 * its slot afterwards.
 */
using System.Text.Json.Nodes;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Rewards;

public sealed class KeptFishTests : ChestTest
{
    /// <summary>The price for redeeming a monster fish early.</summary>
    const int Price = 3;

    static readonly TimeSpan Hour = TimeSpan.FromHours(1);

    /// <summary>
    /// Counts the claim notifications. It starts at zero for a test, since xUnit creates a new
    /// instance for each case, and it only rises once ShowSlots has registered the observer.
    /// </summary>
    int announced;

    /// <summary>Opens the slots, in a catalogue with prices of its own.</summary>
    void OpenSlots(Action<JsonNode>? change = null) =>
        Open(catalogue =>
        {
            var values = catalogue["values"]!;
            // In a raw string opened with two dollar signs single braces are plain JSON, and only
            // double braces insert a value, here the 3 of Price.
            values["Tidehaul"] = JsonNode.Parse($$"""{"RedeemEarlyCost": {{Price}}, "PayoutBonus": "1 + bonus"}""");
            // These entries replace the catalogue's own, so the amounts depend on nothing but
            // these formulas. A Monster with pct 0.5 and bonus 0, for example, gives (20 + 30) * 1
            // = 50.
            values["Awards"]!["Tidehaul"] = JsonNode.Parse(
                """
                {"Large": {"Minutes": 480, "Basic": "10 + 20 * pct", "Reputation": 9},
                 "Monster": {"Minutes": 720, "Basic": "(20 + 60 * pct) * (1 + bonus)", "Reputation": 18}}
                """
            );
            // The test's own change runs last, so that it can override the values set above.
            change?.Invoke(catalogue);
        });

    void Announced(Notification note) => announced++;

    void ShowSlots()
    {
        // The observer is registered before the dialog opens, so that no claim made in it goes
        // uncounted.
        NotificationCenter.DefaultCenter.AddObserver(Announced, GenericClaimDialogRow.ClaimedNotification);
        ClaimDialog.ShowTidehaul(Owner);
        Play("wait .4");
    }

    /// <summary>
    /// Asks the game's own manager for the amount, so that the expectations follow the formulas in
    /// OpenSlots instead of repeating their results.
    /// </summary>
    int Worth(FishCaughtData.FishCaughtEntry fish, bool withBonus = false) =>
        Game.Tidehaul.GetCurrentAward(fish, withBonus).GetBasicCurrency()!.Amount;

    /// <summary>
    /// A time scale of 0 stands for a stopped clock: the payout and the unlocking of the chest have
    /// to finish there too.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void A_ready_fish_pressed_twice_pays_once_and_holds_the_chest_open_meanwhile(float timeScale)
    {
        OpenSlots();
        Clock.TimeScale = timeScale;
        BeVeteran();
        var worth = Worth(Keep(2, FishSize.Level.Large, TimeSpan.Zero));
        ShowSlots();
        // The second press and the Escape key arrive while the first redemption is still under
        // way. The close button is therefore checked before the longer wait as well as after it.
        Play(Press("Redeem slot 3"), Press("Redeem slot 3"), "key Escape", "wait .1");
        Assert.False(Chest.CloseButton.Interactable);
        Play("wait 1");
        Assert.Equal((worth, 1, true, ""), (Silver.Balance, announced, Chest.CloseButton.Interactable, Chest.TidehaulCountLabel.Value));
    }

    /// <summary>
    /// The columns are the answer, whether the fish stays, whether the price is paid and how many
    /// claims are announced. Discarding empties the slot without any payment, yet still counts as
    /// one announcement, whereas Cancel and Escape change nothing.
    /// </summary>
    [Theory]
    [InlineData("press Pay", false, true, 1)]
    [InlineData("press \"Discard\"", false, false, 1)]
    [InlineData("press Cancel", true, false, 0)]
    [InlineData("key Escape", true, false, 0)]
    public void An_early_redemption_is_asked_about(string answer, bool stays, bool pays, int announcements)
    {
        OpenSlots();
        BeVeteran();
        HavePearls(Price);
        var worth = Worth(Keep(0, FishSize.Level.Monster, 6 * Hour));
        ShowSlots();
        Play(Press("Redeem slot 1"), Await($"Pay {Price} Pearls to collect {worth} Silver"), "wait .4", answer, "wait 1.5");
        Assert.NotNull(ClaimDialog.Current);
        Assert.Equal(
            (stays, pays ? worth : 0, pays ? 0 : Price, announcements),
            (Game.Tidehaul.GetFishInSlot(0) != null, Silver.Balance, Pearls.Balance, announced)
        );
    }

    [Fact]
    public void A_catch_that_was_left_without_room_goes_into_the_slot_that_is_freed()
    {
        OpenSlots();
        BeVeteran();
        // The fish passes through slot 0 only to be created. The loop below puts another fish
        // there, which leaves this one in hand alone.
        var left = Game.GameData.Fish.InHand = Keep(0, FishSize.Level.Monster, Hour);
        // Fills all slots, and only the one at index 2 is ready. That is the slot labelled 3, as
        // labels count from one.
        for (var slot = 0; slot < FishCaughtData.MaxRecentFishCount; slot++)
            Keep(slot, FishSize.Level.Large, slot == 2 ? TimeSpan.Zero : Hour);
        ShowSlots();
        Assert.Same(left, Game.GameData.Fish.InHand);
        Play(Press("Redeem slot 3"), "wait 1.5");
        Assert.Equal((left, null), (Game.Tidehaul.GetFishInSlot(2), Game.GameData.Fish.InHand));
        // The card on screen must show the moved fish too, not just the stored data.
        Assert.Same(left, Seen<SlotCard>()[2].DisplayedFish);
    }

    [Fact]
    public void Who_is_short_of_pearls_goes_to_the_shop_and_comes_back_to_the_slots()
    {
        OpenSlots();
        // One Pearl short of the price, so 2 of 3, which makes Pay lead to the shop.
        HavePearls(Price - 1);
        Keep(0, FishSize.Level.Monster, Hour);
        ShowSlots();
        Play(Press("Redeem slot 1"), "wait .4", Press("Pay"), "wait .6", Press("Get more"), "wait 1", "expect-not \"Redeem early?\"");
        // Closing the shop without a purchase has to bring the slots back, with the balance still
        // at 2.
        Overlay.ActiveOverlay!.DismissOverlay();
        Play(Await("Redeem slot 1"));
        Assert.Equal(Price - 1, Pearls.Balance);
    }

    [Fact]
    public void A_jar_that_fills_up_during_the_effect_costs_neither_pearls_nor_fish()
    {
        OpenSlots();
        BeVeteran();
        HavePearls(Price);
        Keep(0, FishSize.Level.Monster, Hour);
        ShowSlots();
        Play(Press("Redeem slot 1"), "wait .4", Press("Pay"), "wait .2");
        // Fills the Silver after Pay was pressed but before the effect has ended, so the limit is
        // met only when the award is due.
        Silver.AwardInGame(Silver.MaxBalance, null);
        Play(Await("reached your current"));
        Assert.Equal((Price, 0, 0), (Pearls.Balance, Silver.Offset, announced));
        // The first card's icon still runs, which shows that the fish was kept on screen as well.
        Assert.True(Seen<SlotCard>()[0].FishIcon.IsRunning);
    }

    [Fact]
    public void However_an_early_redemption_is_cut_short_price_and_award_go_together()
    {
        var outcomes = new HashSet<bool>();
        // The ways to interrupt a redemption. The first does nothing by itself, so only the
        // restart below ends it, like a kill.
        Action[] cuts =
        [
            static () => { },
            static () => App.SetPaused(true),
            App.RaiseQuitting,
            static () => Chest.Object.DestroyNow(),
            () => NotificationCenter.DefaultCenter.PostNotification(AbstractSaveManager.DataWillReloadNotification, Manager),
        ];
        OpenSlots();
        for (var round = 0; round < 50; round++)
        {
            BeVeteran();
            HavePearls(10);
            var worth = Worth(Keep(0, FishSize.Level.Monster, 6 * Hour));
            // Stores the fish and the 10 Pearls first, so that a round cut short early has a
            // complete state to fall back on.
            Game.SaveNow();
            ShowSlots();
            Play(Press("Redeem slot 1"), "wait .3", Press("Pay"));
            // Integer division keeps the step equal for five rounds in a row: rounds 0 to 4 use 0,
            // rounds 5 to 9 use 8, and the last five use 72. Each of the five cuts thus meets the
            // same ten moments.
            World.Step(round / cuts.Length * 8);
            cuts[round % cuts.Length]();

            // The stored file is put back, as if the program had been killed.
            var (file, stored) = (RecordFile, File.ReadAllBytes(RecordFile));
            StartAfresh();
            File.WriteAllBytes(file, stored);
            OpenSlots();
            var isRedeemed = Game.Tidehaul.GetFishInSlot(0) == null;
            // Either both sides of the exchange were stored, leaving 10 - 3 = 7 Pearls and the
            // Silver, or neither was. A mixture fails.
            Assert.Equal(isRedeemed ? (10 - Price, worth) : (10, 0), (Pearls.Balance, Silver.Balance));
            Assert.True(isRedeemed || round % cuts.Length == 0, "Only a kill may leave the fish where it was.");
            outcomes.Add(isRedeemed);
        }
        // Both outcomes must have occurred, otherwise the chosen moments all lay on one side of
        // the payment and the rounds would prove little.
        Assert.Equal(2, outcomes.Count);
    }

    [Fact]
    public void Slots_open_by_level_and_by_purchase()
    {
        OpenSlots(static catalogue =>
        {
            // Creates the group of store items if the catalogue has none, and keeps the existing
            // ones otherwise.
            var wares = catalogue["values"]!["StoreItem"] ??= new JsonObject();
            wares["tidehaul_slot5"] = new JsonObject { ["Unlocked"] = 12 };
        });
        // Exactly the price of one slot, so that a balance of 0 proves the purchase. The id ending
        // in 3 belongs to the button for slot 4, because ids count from zero.
        HavePearls(VeveduZoz.Instance.Store.Get("tidehaul_slot3")!.Price);
        ShowSlots();
        Play("expect \"UNLOCKS AT LEVEL 12\"", Press("Buy slot 4"), "wait 1.2", "expect-not \"Buy slot 4\"");
        Assert.Equal((0, TidehaulManager.SlotStatus.Available), (Pearls.Balance, Seen<SlotCard>()[3].Status));
        Game.Prestor.SetLevel(12);
        Play(Await("Buy slot 6"));
    }

    [Theory]
    [InlineData("1", false)]
    [InlineData("1 + bonus", true)]
    public void On_its_own_screen_a_fish_ripens_is_redeemed_and_leads_back(string bonus, bool isOffered)
    {
        // With "1" the bonus has no effect on the payout, and the screen must not offer it. With
        // "1 + bonus" it must.
        OpenSlots(catalogue => catalogue["values"]!["Tidehaul"]!["PayoutBonus"] = bonus);
        BeVeteran();
        Keep(0, FishSize.Level.Large, TimeSpan.FromMinutes(12));
        ShowSlots();
        Play(Press("Look at slot 1"), Await("L a r g e"), "expect ???", "expect-not \"Finish waiting\"");
        // At 12 minutes left no video is offered. Two minutes later, with 10 left, it is, and
        // another ten make the fish ready.
        Now += TimeSpan.FromMinutes(2);
        Play(Await("Finish waiting"));
        Now += TimeSpan.FromMinutes(10);
        Play(Await("Ready!"), $"{(isOffered ? "expect" : "expect-not")} \"+100% Bonus\"");
        var worth = Worth(Game.Tidehaul.GetFishInSlot(0)!);
        var screen = Scenes.FindAll<TidehaulController>().Single();
        // A full balance makes the first attempt fail with a message. Spending everything then
        // makes room, and the final balance equals the award alone.
        Silver.AwardInGame(Silver.MaxBalance, null);
        screen.RedeemFishNow();
        Play(Await("reached your current"), "wait .5", Press("OK"), "wait .5");
        Silver.Spend(Silver.Balance, null);
        screen.RedeemFishNow();
        // The repeated call and the Escape key must neither pay twice nor close the screen before
        // the payout is done.
        screen.RedeemFishNow();
        Play("key Escape", "wait .3");
        Assert.True(screen.Exists());
        Play(Await("Keep a catch to fill"));
        Assert.Equal(worth, Silver.Balance);
    }

    [Fact]
    public void A_kept_legend_goes_by_its_species()
    {
        OpenSlots();
        // Gives the fish a name of its own, while both screens are expected to show the species.
        Keep(0, FishSize.Level.Legendary, Hour).LegendaryName = "Old Hook";
        ShowSlots();
        Play("expect \"Largemouth Bass\"", Press("Look at slot 1"), Await("L e g e n d a r y"), "expect \"Largemouth Bass\"");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void On_its_own_screen_an_unready_fish_costs_the_same_and_leads_back_to_the_slots(bool pays)
    {
        OpenSlots();
        BeVeteran();
        HavePearls(Price);
        var worth = Worth(Keep(0, FishSize.Level.Monster, 6 * Hour));
        ClaimDialog.ShowAchievements(Owner);
        Chest.Select(ClaimDialog.Section.Tidehaul);
        Play("wait .4", Press("Look at slot 1"), Press("Collect now"), Press("Cancel"), Press("Collect now"), "wait .4");
        // Single fails unless exactly one dialog is found, so the one cancelled before may not
        // linger beside the new one.
        var question = Scenes.FindAll<ConfirmFishRedeemDialog>().Single();
        (pays ? (Action)question.Yes : question.No)();
        Play(Await("Keep a catch to fill"));
        Assert.Equal(pays ? (worth, 0) : (0, Price), (Silver.Balance, Pearls.Balance));
    }

    [Fact]
    public void Videos_end_the_wait_and_add_the_bonus()
    {
        OpenSlots();
        BeVeteran();
        var fish = Keep(0, FishSize.Level.Monster, TimeSpan.FromMinutes(5));
        ShowSlots();
        Play(Press("Look at slot 1"), Press("Finish waiting"), Await("Reward ready"), Press("Close"), Await("Ready!"), "wait 1");
        // Both amounts are taken while the fish is still there. The last check needs them to
        // differ, or a missing bonus would go unnoticed.
        var (plain, withBonus) = (Worth(fish), Worth(fish, withBonus: true));
        Play(Press("Collect with bonus"), Await("Reward ready"), Press("Close"), Await("Keep a catch to fill"));
        Assert.True(withBonus > plain);
        Assert.Equal(withBonus, Silver.Balance);
    }
}
