using System.Globalization;
using Vantor.Config;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;

namespace Halvik;

/// <summary>
/// What a store item costs: the currency's picture and the amount, or the store's own text. On sale the regular price stands
/// crossed out before it. It is written in the ink of what it stands on.
/// </summary>
public sealed class PriceView : Row
{
    const string Loading = "Loading";

    /// <summary>The size of words as a share of that of numbers.</summary>
    const float WordSize = .8f;

    readonly float fontSize;
    readonly Picture icon;
    readonly Text amount,
        regular;

    public PriceView(float fontSize = 40)
        : base(fontSize * .2f)
    {
        this.fontSize = fontSize;
        Children.Add(
            regular = new CrossedOutText
            {
                FontSize = fontSize * .7f,
                Font = Font.Bold,
                IsNote = true,
                Wrap = false,
                Shown = false,
            }
        );
        Children.Add(icon = new Picture(null, fontSize * 1.1f) { Shown = false });
        Children.Add(amount = new Text("", fontSize) { Wrap = false });
    }

    /// <summary>Whether it shows two prices, or words. A narrow button then has no room for a label beside it.</summary>
    public bool IsLong => regular.Shown || !icon.Shown;

    public void Show(IStoreItem item)
    {
        var sale = item as HalvikStoreItemBundle is { IsOnSale: true } bundle ? bundle : null;
        if (item.Product is { Validity: InAppPurchaseValidity.Invalid })
            Show(null, Loading, null);
        else if (item.VirtualCurrency is { } currency && sale is not { SalePrice: < 1 })
            Show(currency, Number(sale?.SalePrice ?? item.Price), sale == null ? null : Number(item.Price));
        else
            Show(null, sale?.DisplaySalePrice ?? item.DisplayPrice ?? Loading, sale?.DisplayPrice);
    }

    /// <summary>Shows a fee that is no store item.</summary>
    public void Show(CurrencyType currency, int price) => Show(currency, Number(price), null);

    void Show(CurrencyType? currency, string price, string? regularPrice)
    {
        (icon.Shown, icon.Sprite) = (currency != null, currency == CurrencyType.Premium ? Icons.Pearls : Icons.Silver);
        (amount.Value, amount.FontSize) = (Text.AsWritten(price), currency == null ? fontSize * WordSize : fontSize);
        (regular.Shown, regular.Value) = (regularPrice != null, Text.AsWritten(regularPrice ?? ""));
    }

    static string Number(int price) => Math.Max(0, price).ToString("N0", CultureInfo.CurrentCulture);

    sealed class CrossedOutText : Text
    {
        protected override void Paint(Painter painter, Area area)
        {
            base.Paint(painter, area);
            painter.Fill(new Area(area.Left - 3, area.Center.Y - FontSize * .07f, area.Width + 6, FontSize * .1f), FontSize * .05f, Colour);
        }
    }
}
