/*
 * Shows the level, name, reputation and balances of one save game, and opens the player card, the
 * currency info and the shop. `InitializeWithSave` binds it to a save; until then, or with null,
 * updates do nothing. Reputation arrives by notification and sets the target of the meter, while
 * balances are polled. `OnUpdate` then moves the ring and both purses towards those values.
 * `Flights` holds back coins that are still on their way, so what is shown can lag behind what the
 * player owns. `Overlay` calls `NewScene` after it has set its owner, from which the save is
 * taken.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The HUD along the upper edge of the screen: the player, their level, and what they own.</summary>
public sealed class HUDController : Column
{
    /// <summary>Seconds between two updates of the balances while no coins fly.</summary>
    const float LookEvery = .1f;
    const string Source = "HUD";

    readonly Overlay overlay;
    readonly PlayerPlate plate = new("", "") { Name = "Player", At = Place.TopLeft(88, 38) };
    readonly HudPurse basic,
        premium;
    readonly RoundButton addCurrency;
    readonly LevelUpBanner banner = new();
    readonly LevelMeter meter = new();
    SaveGame? saveGame;
    /// <summary>
    /// Counts down in unscaled seconds. Setting it to zero makes the next `OnUpdate` read the
    /// balances.
    /// </summary>
    float untilNextLook;
    /// <summary>
    /// The values last read, kept so that the purses can move in every frame between two readings.
    /// The limit is only read again in `UpdateDisplayedLevel`.
    /// </summary>
    int basicBalance,
        basicMax,
        premiumBalance;

    public HUDController(Overlay overlay)
        : base(0)
    {
        this.overlay = overlay;
        (Name, At) = ("HUD", Place.Fill());
        Children.Add(FreeGiftBanner = new FreeGift(this));
        Children.Add(
            new OutlineButton(DisplayPlayerCard)
            {
                Name = "LevelRing",
                At = Place.TopLeft(42, 20),
                Size = new(382, 108),
            }
        );
        Children.Add(plate);
        Children.Add(
            basic = new HudPurse(CurrencyType.Basic, 260, ViewCurrencyInfo) { Name = "SilverPurse", At = Place.TopRight(356, 40) }
        );
        Children.Add(
            addCurrency = new RoundButton(Icons.Plus, Face.Green, AddGenericCurrency, radius: 34)
            {
                Name = "Add",
                At = Place.TopRight(316, 40),
            }
        );
        Children.Add(
            premium = new HudPurse(CurrencyType.Premium, 196, ViewCurrencyInfo) { Name = "PearlPurse", At = Place.TopRight(48, 40) }
        );
        Children.Add(banner);
        // The flights are a component, so a column that fills the HUD carries them, and the flying
        // coins become children of its object.
        Children.Add(new Column(0) { At = Place.Fill(), Components = { (Flights = new CurrencyFlights(this)) } });
    }

    public Overlay Owner => overlay;
    public CurrencyFlights Flights { get; }
    public FreeGift FreeGiftBanner { get; }

    /// <summary>
    /// Every type but Basic gets the premium purse.
    /// </summary>
    public HudPurse PurseOf(CurrencyType type) => type == CurrencyType.Basic ? basic : premium;

    protected override void OnCreate()
    {
        NotificationCenter.DefaultCenter.AddObserver(SaveManagerReloaded, AbstractSaveManager.DataDidReloadNotification);
        NotificationCenter.DefaultCenter.AddObserver(PrestorChanged, PrestorManager.PrestorChangedNotification);
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    /// <summary>
    /// Binds again even if the save game is the same object, so that all that is shown is read
    /// afresh.
    /// </summary>
    void SaveManagerReloaded(Notification notification) => InitializeWithSave(((HalvikSaveManager)notification.Sender!).CurrentSaveGame);

    public void NewScene(bool shown)
    {
        (Shown, banner.Shown) = (shown, false);
        // A different save lands the flights inside `InitializeWithSave`; the same save needs it
        // done here.
        if (saveGame != overlay.Owner?.SaveGame)
            InitializeWithSave(overlay.Owner?.SaveGame);
        // While the level-up screen is open, the reputation that it celebrates is still on its way.
        else if (!LevelUpController.IsOpen)
            Flights.Land();
        FreeGiftBanner.NewScene();
        OfferCurrency();
    }

    /// <summary>Beginners cannot buy currency before they have learned to fish.</summary>
    void OfferCurrency() => addCurrency.Shown = saveGame?.Tutorials.HasSeenTutorial(Tutorial.ToFirstGame) == true;

    public void InitializeWithSave(SaveGame? save)
    {
        // Landing comes first: it sets the offsets of the old save's currencies back and runs the
        // callbacks that wait for the coins.
        Flights.Land();
        saveGame = save;
        // A cleared purse takes the next balance at once instead of running there from the amount
        // of the old save.
        basic.Clear();
        premium.Clear();
        if (save == null)
            return;
        // The target must be set before the jump, which copies it.
        meter.SetTarget(save.GameData.Player.Prestor);
        JumpToLevel();
        untilNextLook = 0;
    }

    /// <summary>Has the balances there in the first frame.</summary>
    protected override void OnEnable()
    {
        untilNextLook = 0;
        OnUpdate();
        OfferCurrency();
    }

    protected override void OnUpdate()
    {
        if (saveGame == null)
            return;
        // Unscaled, so that the HUD keeps moving when game time is slowed or stopped.
        var seconds = Clock.UnscaledDeltaTime;
        untilNextLook -= seconds;
        // Each coin that lands changes the displayed balance, so during a flight it is read in
        // every frame.
        if (untilNextLook <= 0 || Flights.IsFlying)
            LookAtBalances();
        basic.Follow(basicBalance, basicMax, seconds);
        // The pearl purse has no jar to fill, so its limit is not used.
        premium.Follow(premiumBalance, 0, seconds);
        if (!meter.IsMoving)
            return;
        // From level 3 at .4 to level 5 at .2, the ring first fills the missing .6 in .8 seconds.
        // Then `Step` returns true with level 5 and an empty ring, which eases up to .2.
        if (meter.Step(seconds))
            ReachLevel();
        plate.Ring.Progress = meter.DisplayedFill;
    }

    void LookAtBalances()
    {
        untilNextLook = LookEvery;
        (basicBalance, premiumBalance) = (saveGame!.Currency.Basic.DisplayBalance, saveGame.Currency.Premium.DisplayBalance);
    }

    void PrestorChanged(Notification notification)
    {
        // Changes to the reputation of any other save game are ignored.
        if (saveGame == null || notification.Sender != saveGame.Prestor)
            return;
        meter.SetTarget(notification.UserInfo.Get(PrestorManager.NewKey, 0));
        ShowReputation();
        // Without updates nothing would move the ring to its new target.
        if (!IsRunning)
            JumpToLevel();
    }

    /// <summary>Sets the level at once, as the HUD was hidden while it changed.</summary>
    protected override void OnDisable() => JumpToLevel();

    void JumpToLevel()
    {
        meter.Jump();
        plate.Ring.Progress = meter.DisplayedFill;
        UpdateDisplayedLevel();
    }

    /// <summary>Shows a new level with a banner, but not over the level-up screen or a board that this screen follows.</summary>
    void ReachLevel()
    {
        // Compared before `UpdateDisplayedLevel` overwrites the ring's level. From 4 to 5 the
        // banner shows; a fall to 3 shows none.
        if (meter.DisplayedLevel > plate.Ring.Level && !LevelUpController.IsOpen && StaticDialog.ActiveStaticDialog == null)
            banner.Show(meter.DisplayedLevel);
        UpdateDisplayedLevel();
    }

    /// <summary>Shows the level, and the limit of the purse at that level.</summary>
    public void UpdateDisplayedLevel()
    {
        if (saveGame == null)
            return;
        // Taken from the save and not from the meter, so it is right even while the ring still
        // runs.
        plate.Ring.Level = saveGame.GameData.Player.Level;
        UpdateDisplayedName();
        basicMax = saveGame.Currency.Basic.MaxBalance;
        // `Follow` returns early while the amount stands still, so a new limit has to reach the
        // jar from here.
        basic.Fill(basicMax);
        ShowReputation();
    }

    public void UpdateDisplayedName()
    {
        // Without a name the title for the level stands in, which is why a new level also updates
        // the name.
        if (saveGame?.GameData.Player is { } player)
            plate.PlayerName.Value =
                player.PlayerName != "" ? Text.AsWritten(player.PlayerName) : PrestorCalculator.TitleForLevel(player.Level);
    }

    public void DisplayPlayerCard()
    {
        if (saveGame != null && overlay.Owner.Exists() && overlay.Owner.CanOpenPlayerCard)
            PlayerCardDialog.Show(
                saveGame.TeamPlay.Profile.RefreshLocalPlayer(),
                editable: saveGame.Tutorials.HasSeenTutorial(Tutorial.ToFirstGame)
            );
    }

    /// <summary>
    /// Needs a save game. The second number is the total for the next level, not what is missing:
    /// at level 4 it is the total for level 5.
    /// </summary>
    void ShowReputation()
    {
        var player = saveGame!.GameData.Player;
        plate.Line.Value = string.Create(
            CultureInfo.CurrentCulture,
            $"~ {(int)player.Prestor:N0} / {PrestorCalculator.TotalPrestorForLevel(player.Level + 1):N0}"
        );
    }

    public void ViewCurrencyInfo()
    {
        // The local keeps this save for the dialog, which may be made after the HUD has moved on
        // to another.
        if (saveGame is { } save)
            MessageQueueManager.Instance.GameMessages.QueueMessage(
                new PrefabDialogMessage("CurrencyInfo", made => made.Require<CurrencyInfoDialog>().Initialize(save))
            );
    }

    public void AddBasicCurrency(string source = Source, int missing = 0) => PromptAddCurrency(source, CurrencyType.Basic, missing);

    public void AddPremiumCurrency(string source = Source, int missing = 0) => PromptAddCurrency(source, CurrencyType.Premium, missing);

    /// <summary>Opens the shop at the pack that suits what is missing.</summary>
    public void PromptAddCurrency(string source, CurrencyType type, int missing)
    {
        if (saveGame != null)
            overlay.DisplayShop(source, CurrencyPacks.Choose(saveGame, type, missing));
    }

    public void AddGenericCurrency()
    {
        if (overlay.Owner.Exists() && overlay.Owner.CanOpenShop)
            overlay.DisplayFundsShop(Source);
    }
}
