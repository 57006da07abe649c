using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// The ticker along the bottom of the screen, and the ways back and to the shop, which stand in the row of the HUD.
/// Each scene says which of the three it has.
/// </summary>
public sealed class BottomBar : Column
{
    readonly NewsStrip news = new();
    readonly RoundButton backButton,
        shopButton;

    public BottomBar(Overlay overlay)
        : base(0)
    {
        At = Place.Fill();
        Children.Add(news);
        Children.Add(
            backButton = new RoundButton(Icons.Back, Face.Blue, overlay.PressedBack, radius: 40)
            {
                Name = "Back",
                At = Place.TopLeft(446, 34),
            }
        );
        Children.Add(
            shopButton = new RoundButton(Icons.Shop, Face.Blue, overlay.PressedShop, radius: 40)
            {
                Name = "Shop",
                At = Place.TopRight(668, 34),
            }
        );
    }

    /// <summary>The title of a scene, between the two buttons.</summary>
    public static TopBar MakeTitle(string title) =>
        new(title)
        {
            At = Place.TopLeft(556, 34),
            Title =
            {
                Width = 596,
                Align = TextAlign.Left,
                Wrap = false,
                ShrinkToFit = true,
            },
        };

    public bool HasBack => backButton.Shown;
    public bool HasShop => shopButton.Shown;

    public bool HasTicker => news.Shown;
    public Ticker Ticker => news.Ticker;

    public void Setup(bool showTicker, bool showBack, bool showShop) =>
        (news.Shown, backButton.Shown, shopButton.Shown) = (showTicker, showBack, showShop);
}
