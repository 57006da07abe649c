/*
 * Lets the player choose a name, character and skin colour for a save game. Initialize has to run
 * before OnStart, which fills the widgets from the save. Looks and the sharing choice go into the
 * save as they change, while a name stays in its field until Yes checks, charges for and stores
 * it. Renaming starts in EditName, which asks first and then either unlocks the field or offers
 * currency; the price itself is taken only in Yes.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Name and looks. A look is stored as it is chosen; the name, which may cost something, only when it is accepted.</summary>
public sealed partial class CharacterAppearanceDialog : SaveGameDialog
{
    public const string Template = "CharacterAppearanceDialog";
    public const int NameLengthLimit = 15;
    const int DefaultRenameCost = 160;
    const string Source = "changeName";

    /// <summary>Whether the player's card is shown again afterwards.</summary>
    public bool RedisplayPlayerCard { get; private set; }

    /// <summary>Whether this is the first naming, which is free.</summary>
    public bool Initial { get; private set; }

    PlayerData Angler => SaveGame.GameData.Player;
    static MessageQueueManager Messages => MessageQueueManager.Instance;
    static Overlay? ActiveOverlay => Overlay.ActiveOverlay.OrNull();

    public static void Show(SaveGame saveGame, bool redisplayPlayerCard, bool initial) =>
        Open<CharacterAppearanceDialog>(Template, dialog => dialog.Initialize(saveGame, redisplayPlayerCard, initial));

    public void Initialize(SaveGame saveGame, bool redisplayPlayerCard, bool initial) =>
        (SaveGame, RedisplayPlayerCard, Initial) = (saveGame, redisplayPlayerCard, initial);

    protected override void OnStart()
    {
        Choose(SkinColors, (int)Angler.SkinColor);
        // Characters are stored from 1 and tiles count from 0, so a stored 2 selects tile 1. A
        // stored 0 becomes -1, which Choose raises to the first tile.
        Choose(Characters, (int)Angler.Character - 1);
        (PlayerName.Value, PlayerName.Interactable) = (Angler.PlayerName, false);
        // Set silently, as this shows what the save already holds and nothing has to be written
        // back.
        ShareAvatar.SetSilently(SaveGame.GameData.TeamPlay.ShareAvatar);
        ShareAvatar.Shown = !string.IsNullOrEmpty(SaveGame.Identity.ID);
        // A player without a name can type at once, even when this is not the first naming. Others
        // have to go through EditName.
        if (Initial || PlayerName.Value == "")
            SetNameEditable();
        base.OnStart();

        static void Choose(Toggle[] toggles, int index)
        {
            var group = new ToggleGroup();
            Array.ForEach(toggles, toggle => toggle.Group = group);
            // Clamping needs at least one toggle: for an empty array the upper bound would be -1,
            // and Math.Clamp would throw.
            toggles[Math.Clamp(index, 0, toggles.Length - 1)].IsOn = true;
        }
    }

    public void SetSkinColor(int index)
    {
        Angler.SkinColor = (PlayerData.PlayerSkinColor)index;
        ShowLook();
    }

    public void SetCharacter(int value)
    {
        Angler.Character = (PlayerData.PlayerCharacterType)value;
        ShowLook();
    }

    public void SetShareAvatar(bool share) => SaveGame.GameData.TeamPlay.ShareAvatar = share;

    /// <summary>
    /// Gets the price of a rename from the configuration, which can take the number of earlier
    /// renames into account. A result of -1 means that no price is set. A player without a name
    /// pays nothing; otherwise a premium price goes before a basic one. Premium -1 and basic 500
    /// give 500 basic, premium 0 is free, and -1 for both gives 160 premium.
    /// </summary>
    public void GetEditNameCost(out int price, out CurrencyType currency)
    {
        var context = new EvaluatorVariables { ["renameCount"] = (int)Angler.RenameCount };
        SaveGame.AddToContext(context);
        var basic = VeveduZoz.Instance.GetIntValue("Rename.BasicCost", context, -1);
        var premium = VeveduZoz.Instance.GetIntValue("Rename.PremiumCost", context, -1);
        (price, currency) =
            Angler.PlayerName == "" ? (0, CurrencyType.Basic)
            : premium >= 0 ? (premium, CurrencyType.Premium)
            : basic >= 0 ? (basic, CurrencyType.Basic)
            : (DefaultRenameCost, CurrencyType.Premium);
    }

    /// <summary>
    /// Asks even when the rename is free, and then leaves the price out of the question.
    /// </summary>
    public void EditName()
    {
        GetEditNameCost(out var price, out var currency);
        var question = $"Do you want to change your name{(price < 1 ? "" : $" for {currency.ToString(price, false)}")}?";
        Messages.GameMessages.QueueMessage(question, "Confirm", Decide, "Yes", "No");

        void Decide(MessageQueue.MessageResult answer)
        {
            // The answer may come when the dialog is already gone, and then there is no field to
            // unlock.
            if (answer.Result != DialogResult.Yes || !this.Exists())
                return;
            // The balance is read when the player answers. A price of 160 with a balance of 100
            // leaves a shortage of 60. Nothing is spent here, as PayForRename does that later.
            var shortage = price - SaveGame.Currency.GetCurrency(currency).Balance;
            if (shortage > 0)
                OfferCurrency(currency, shortage);
            else
                SetNameEditable();
        }
    }

    /// <summary>Offers currency to a player with too little. The dialog closes for that and opens again afterwards.</summary>
    void OfferCurrency(CurrencyType currency, int shortage)
    {
        // Copied before the next line clears the property. Cleared, it keeps the player card from
        // appearing as this dialog closes; the copy goes to the reopened dialog, so that the card
        // still follows in the end.
        var redisplayPlayerCard = RedisplayPlayerCard;
        (RedisplayPlayerCard, DialogFinished) = (false, true);
        new HalvikPurchaseResultInsufficientCurrency(currency, shortage, Source).HandlePurchaseResult(
            SaveGame,
            null,
            ReopenAfterShop,
            Reopen
        );
        Dismiss();

        void ReopenAfterShop()
        {
            // While the shop is open, the dialog waits for its overlay to be dismissed, so that
            // the two do not compete.
            if (ActiveOverlay is { HasShopOpen: true } overlay)
                overlay.AddOnDismissOverlayCallback(_ => Reopen());
            else
                Reopen();
        }

        void Reopen()
        {
            // Another save may have become the current one in the meantime, and then the dialog
            // stays closed.
            if (SaveGame == SaveGameExtensions.CurrentSaveGame)
                Show(SaveGame, redisplayPlayerCard, initial: false);
        }
    }

    void SetNameEditable()
    {
        (EditNameButton.Shown, PlayerName.Interactable) = (false, true);
        PlayerName.Focus();
    }

    /// <summary>
    /// Checks a name from the field without storing it in the save. A refused name gives way to the
    /// stored one, with an alert; once the dialog is dismissed, nothing happens.
    /// </summary>
    public void SetPlayerName(string newName)
    {
        if (Dismissed || SwearFilter.CheckIfAllowed(newName))
            return;
        PlayerName.Value = Angler.PlayerName;
        Messages.SystemMessages.QueueAlert("Please try again", "Invalid Name");
    }

    /// <summary>
    /// Leaves a usable name in the field: " Bo " becomes "Bo", while blanks or a refused name fall
    /// back to the stored name, which may be empty.
    /// </summary>
    public void ValidateName()
    {
        var name = PlayerName.Value.Trim();
        PlayerName.Value = name != "" && SwearFilter.CheckIfAllowed(name) ? name : Angler.PlayerName;
    }

    public override void Yes()
    {
        // Has to come first: after it, the field is empty only if no name is stored either, and
        // the dialog then stays open.
        ValidateName();
        if (PlayerName.Value == "")
        {
            // The dialog may be gone when the alert is answered, hence the check before the focus
            // is set.
            Messages.SystemMessages.QueueAlert("Please enter a name to continue", "Name Missing", _ => this.OrNull()?.PlayerName.Focus());
            return;
        }
        DialogFinished = true;
        // The order counts: a first name never reaches PayForRename, so it is neither charged nor
        // added to RenameCount.
        if (Initial || Angler.PlayerName == "" || PayForRename())
        {
            Angler.PlayerName = PlayerName.Value;
            ActiveOverlay?.HUD.UpdateDisplayedName();
        }
        // Saves even when the name stays, since the look or the sharing choice may have changed.
        SaveGame.SaveNow();
        SaveGame.TeamPlay.Profile.UpdateProfileIfNecessary(null, registerIfNecessary: false);
        base.Yes();
    }

    /// <summary>
    /// Pays for a new name. False when the name stays, because only its case differs, or the balance has fallen since the
    /// player was asked.
    /// </summary>
    bool PayForRename()
    {
        // The field cuts off a long name that was given elsewhere, which does not count as a change.
        if (!PlayerName.Interactable || PlayerName.Value.Equals(Angler.PlayerName, StringComparison.InvariantCultureIgnoreCase))
            return false;
        GetEditNameCost(out var price, out var currency);
        if (price > 0 && !SaveGame.Currency.GetCurrency(currency).Spend(price, Source))
            return false;
        // Raised only after a successful payment, and for free renames too, as the next price can
        // depend on it.
        Angler.RenameCount += 1;
        return true;
    }

    protected override void AnimateOutAndDestroy()
    {
        base.AnimateOutAndDestroy();
        // Posted without asking how the dialog ended, because a chosen look stays stored even if
        // the name is given up.
        NotificationCenter.DefaultCenter.PostNotification(PlayerLook.ChosenNotification, this);
        if (RedisplayPlayerCard)
            ActiveOverlay?.HUD.DisplayPlayerCard();
    }
}
