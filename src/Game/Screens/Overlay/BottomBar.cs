using Vantor.Engine.Interface;

/// The ways back and to the shop. Each scene says which of them it has. On a phone they lie at the bottom of the screen; here they
/// stand in the row of the HUD, where no thumb is in the way.
public sealed class BottomBar : Column
{
    readonly RoundButton backButton,
        shopButton;

    public BottomBar(Overlay overlay)
        : base(0)
    {
        At = Place.Fill();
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
                At = Place.TopRight(652, 34),
            }
        );
    }

    /// What a scene is called, between the two.
    public static TopBar MakeTitle(string title) =>
        new(title)
        {
            At = Place.TopLeft(556, 34),
            Title =
            {
                Width = 610,
                Align = TextAlign.Left,
                Wrap = false,
                ShrinkToFit = true,
            },
        };

    public bool HasBack => backButton.Shown;
    public bool HasShop => shopButton.Shown;

    public void Setup(bool showBack, bool showShop) => (backButton.Shown, shopButton.Shown) = (showBack, showShop);
}
