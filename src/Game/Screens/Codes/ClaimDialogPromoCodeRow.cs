using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The chest's row for a redeemed code, or for today's portion of a money tree.</summary>
public sealed class ClaimDialogPromoCodeRow : GenericClaimDialogRow
{
    TransactionReward reward = null!;

    public ClaimDialogPromoCodeRow()
    {
        (Icon.Size, PictureCell.Colour, PictureCell.Gap) = (new(90), Palette.PictureCell, 0);
        PictureCell.Add(TrustFundAmount);
    }

    public Text Contents => Description;
    public string ClaimTitle => ClaimButton.Label;
    public Picture InventoryIcon => Icon;

    /// <summary>The text in place of an icon: the signs of the currencies, or what the money tree gives today.</summary>
    public Text TrustFundAmount { get; } =
        new()
        {
            Wrap = false,
            ShrinkToFit = true,
            Width = 96,
        };

    public int BasicCurrencyAward => AmountOf(CurrencyType.Basic);
    public int PremiumCurrencyAward => AmountOf(CurrencyType.Premium);

    int AmountOf(CurrencyType type) =>
        reward.ForWithdrawal ? reward.Transaction.GetWithdrawableCurrency(GameTime.Now, type) : reward.Transaction.GetCurrency(type);

    public ClaimDialogPromoCodeRow Setup(SaveGame saveGame, TransactionData transaction, bool forWithdrawal)
    {
        Claimable = reward = new TransactionReward(saveGame, transaction, forWithdrawal);
        ShowTexts(reward);
        Contents.Value = transaction.Contents.GetList(AwardPictures.ListGap, includeNothing: false);
        ClaimButton.Label = forWithdrawal ? "Collect" : "Claim";
        ShowClaimButton(new AwardData().AddBasicCurrency(BasicCurrencyAward).AddPremiumCurrency(PremiumCurrencyAward));
        ShowPicture(transaction.Contents);
        return this;
    }

    /// <summary>Shows the picture of the first thing in the award: an item, money, a timed item, a place, or a money tree.</summary>
    void ShowPicture(AwardData award)
    {
        (InventoryIcon.Shown, TrustFundAmount.Shown) = (false, false);
        if (
            ShowIconOf<AwardEntryInventory>(award)
            || ShowMoney()
            || ShowIconOf<AwardEntryExpirable>(award)
            || ShowIconOf<AwardEntryLakeLocation>(award)
        )
            return;
        ShowMoneyTree(90);
    }

    bool ShowIconOf<T>(AwardData award)
        where T : AwardEntry
    {
        var item = award.OfType<T>().Select(AwardPictures.ItemOf).FirstOrDefault(static item => item != null);
        item?.LoadIcon(InventoryIcon, activate: true);
        return item != null;
    }

    bool ShowMoney()
    {
        if (BasicCurrencyAward + PremiumCurrencyAward == 0)
            return false;
        TrustFundAmount.Shown = true;
        if (reward.ForWithdrawal)
        {
            var type = BasicCurrencyAward > 0 ? CurrencyType.Basic : CurrencyType.Premium;
            (TrustFundAmount.Value, TrustFundAmount.FontSize) = (type.ToString(AmountOf(type), shortStr: true), 22);
            ShowMoneyTree(64);
        }
        else
        {
            TrustFundAmount.Value = (PremiumCurrencyAward > 0 ? "<icon=pearls>" : "") + (BasicCurrencyAward > 0 ? "<icon=silver>" : "");
            TrustFundAmount.FontSize = 64;
        }
        return true;
    }

    void ShowMoneyTree(float size) =>
        (InventoryIcon.Sprite, InventoryIcon.Size, InventoryIcon.Shown) = (AwardPictures.MoneyTree, new(size), true);

    /// <summary>Claims the award. When a currency is at its limit, that is explained, and the row stays.</summary>
    public void Claim() => ClaimAward();

    /// <summary>Claims the award. A money tree needs room in the purse too, although claiming it pays nothing at once.</summary>
    public override void ClaimAward()
    {
        if (Claimable != null && Array.FindAll(Enum.GetValues<CurrencyType>(), HasNoRoom) is [var full, ..])
            StandardDialog.ShowCurrencyMaxedOut(full);
        else
            base.ClaimAward();

        bool HasNoRoom(CurrencyType type) => AmountOf(type) > 0 && reward.SaveGame.Currency.GetCurrency(type).MaxedOut;
    }

    /// <summary>Shows the first portion of a money tree that was just claimed.</summary>
    protected override void AfterClaim()
    {
        if (!reward.ForWithdrawal && reward.Transaction.GetWithdrawableCurrency(GameTime.Now) > 0)
            Setup(reward.SaveGame, reward.Transaction, forWithdrawal: true);
        else
            base.AfterClaim();
    }
}
