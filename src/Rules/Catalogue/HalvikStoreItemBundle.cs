using System.Globalization;
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// A bundle as the game sells it: with questions and thanks around the purchase, a sale banner, and a lowest player level.
/// </summary>
public sealed class HalvikStoreItemBundle : StoreItemBundle
{
    public const int MinItemSetBundleID = 9000;
    public const int MaxItemSetBundleID = 9999;
    const string PriceOfTag = "<priceof:";
    const string PriceOfTagEnd = ">";

    readonly EvaluatorFunc<double>? salePriceFunction;
    readonly string? displaySalePrice;

    public string? ConfirmationMessage { get; }
    public string? NotificationMessage { get; }
    public bool ShowBanner { get; }
    public string? BannerText { get; }

    /// <summary>The colour of the sale banner; null for none, and for a text that is no colour.</summary>
    public Colour? BannerColor { get; }
    public bool Popular { get; }

    public HalvikStoreItemBundle(IAppConfiguration config, ItemSource source, int sortOrder)
        : base(config, source, sortOrder)
    {
        ConfirmationMessage = source.GetText("confirmationMessage");
        NotificationMessage = source.GetText("notificationMessage");
        ShowBanner = source.Has("banner");
        var banner = source.GetPart("banner");
        BannerText = banner.GetText("text");
        BannerColor = Colour.TryParse(banner.GetText("color"), out var colour) ? colour : (Colour?)null;
        Popular = source.Get("popular", false);

        var salePrice = source.GetText("salePrice") is { Length: > 0 } text ? text : null;
        if (Product != null)
            displaySalePrice = salePrice ?? "";
        else if (salePrice == null || !ShowBanner)
            displaySalePrice = "";
        else if (CurrencyConfiguration.ParseCurrency(salePrice, out _, out salePriceFunction, out _))
            source.NoteExpression("salePrice", CurrencyConfiguration.WithoutSymbol(salePrice));
        else
            displaySalePrice = salePrice;
    }

    /// <summary>The sale price in the virtual currency; -1 when there is none.</summary>
    public int SalePrice => salePriceFunction == null ? -1 : (int)salePriceFunction();

    /// <summary>The sale price as it is shown; empty while the item is not on sale.</summary>
    public string DisplaySalePrice =>
        displaySalePrice ?? (SalePrice <= 0 ? "" : VirtualCurrency?.ToString(SalePrice, shortStr: false) ?? "");

    /// <summary>Whether the item is shown as on sale. It is not when its sale price is no lower than the regular one.</summary>
    public bool IsOnSale => DisplaySalePrice != "" && (SalePrice < 1 || SalePrice < Price);

    /// <summary>The family, which is the second tag: it joins rods and reels into rows, and marks saltwater gear.</summary>
    public string? Family => Tags.ElementAtOrDefault(1);

    /// <summary>The lowest player level that may buy it.</summary>
    public int UnlockLevel => VeveduZoz.Instance.GetIntValue(UnlockedVariable, null, 0);

    public override int UnitPrice => SalePrice >= 1 ? Math.Min(Price, SalePrice) : Price;

    public bool IsItemSetBundle() => NumericID is >= MinItemSetBundleID and <= MaxItemSetBundleID;

    /// <summary>The question before the purchase with all prices in it; null when there is none.</summary>
    public string? ConfirmationText
    {
        get
        {
            if (string.IsNullOrEmpty(ConfirmationMessage))
                return null;
            var (text, from) = (WithPrice(ConfirmationMessage), 0);
            while (
                text.IndexOf(PriceOfTag, from, StringComparison.Ordinal) is >= 0 and var start
                && text.IndexOf(PriceOfTagEnd, start + PriceOfTag.Length, StringComparison.Ordinal) is > 0 and var end
                && VeveduZoz.Instance.Store.Get(text[(start + PriceOfTag.Length)..end]) is { } other
            )
                (text, from) = (
                    text[..start] + other.DisplayPrice + text[(end + PriceOfTagEnd.Length)..],
                    start + (other.DisplayPrice?.Length ?? 0)
                );
            return text;
        }
    }

    string WithPrice(string format)
    {
        try
        {
            return string.Format(CultureInfo.CurrentCulture, format, DisplayPrice);
        }
        catch (FormatException)
        {
            EngineLog.Write(LogLevel.Warning, $"The confirmation of store item {ID} has a stray brace.");
            return format.Replace("{0}", DisplayPrice);
        }
    }

    /// <summary>
    /// Buys the item. Asks before and thanks after, when the catalogue has the words for it; what is paid already needs no
    /// question.
    /// </summary>
    public override IPurchaseResult Purchase(
        ISaveGameBase game,
        string? location,
        int quantity = 1,
        EvaluatorVariables? context = null,
        bool restoring = false
    )
    {
        if (string.IsNullOrEmpty(ConfirmationMessage) && string.IsNullOrEmpty(NotificationMessage))
            return base.Purchase(game, location, quantity, context, restoring);
        var result = StoreItemUtil.PurchaseResultFactory.CreateDeferredPurchaseResult();
        var messages = MessageQueueManager.Instance.GameMessages;
        if (!restoring && ConfirmationText is { } question)
            messages.QueueMessage(
                question,
                "",
                answer =>
                {
                    if (answer.Result == DialogResult.Yes)
                        Buy();
                    else
                        Cancel();
                },
                "Yes",
                "No"
            );
        else
            Buy();
        return result;

        void Buy() => base.Purchase(game, location, quantity, context, restoring).HandlePurchaseResult(game, Thank, Fail, Cancel);
        void Succeed() => result.Finish(DeferredPurchaseResultState.Success);
        void Fail() => result.Finish(DeferredPurchaseResultState.Failure, PurchaseResultDeferred.SuppressErrorMessage);
        void Cancel() => result.Finish(DeferredPurchaseResultState.Cancel);

        void Thank()
        {
            if (string.IsNullOrEmpty(NotificationMessage))
                Succeed();
            else
                messages.QueueAlert(NotificationMessage, "", _ => Succeed());
        }
    }

    /// <summary>Whether the player's level is high enough, and, for a share of the purse, whether it fits into it.</summary>
    protected override bool IsUnlockedByRule(ISaveGameBase? saveGame, EvaluatorVariables? context)
    {
        if (saveGame == null)
            return true;
        context = CreateSaveGameContext(saveGame, context);
        return EvaluatorVariables.Instance.GetValue(RuleVocabulary.PlayerLevel, context)
                >= VeveduZoz.Instance.GetIntValue(UnlockedVariable, context, 0)
            && Contents.OfType<AwardEntryBasicCurrencyPercent>().All(share => share.GetValidity(saveGame) == AwardEntry.Validity.Valid);
    }
}

public static class HalvikStoreItems
{
    public static void Setup() =>
        StoreItemDatabase.Kinds["bundle"] = (config, source, index) => new HalvikStoreItemBundle(config, source, index);
}
