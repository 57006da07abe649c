using Vantor.Config;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A button that sells a licence or opens a place, with the price on it.</summary>
public sealed class BuyPlaceButton : Button
{
    readonly PriceView price = new(44);
    readonly SaleBanner banner = new(22) { At = Place.On(1, 1, -50, 0) };

    public BuyPlaceButton(string label, Action pressed)
        : base(label, Face.Orange, null, pressed)
    {
        Name = label;
        Height = 88;
        LabelSize = 44;
        IsFinal = true;
        Children.Add([price, banner]);
    }

    /// <summary>Makes room for the price, which needs the space that a button leaves at its sides.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        Padding = (14, 0);
    }

    public static bool IsForSale(IStoreItem? item, SaveGame saveGame) =>
        item != null && item.GetUnlocked(saveGame) && !item.GetHidden(saveGame);

    /// <summary>Shows an item; without one the button is hidden.</summary>
    public void Show(IStoreItem? item)
    {
        Shown = item != null;
        banner.Initialize(item);
        if (item != null)
            price.Show(item);
    }
}
