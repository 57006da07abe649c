using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Dialogs that lead to the shop. Yes is always the purchase or the way there.</summary>
static class ShopOfferDialogs
{
    /// <summary>The dialog for too few pearls. No watches a video for a few of them, the cross cancels.</summary>
    public static SceneObject BuildNotEnoughPremium()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            "NotEnoughPremiumDialog",
            "Not enough pearls",
            "You need a few more pearls for that.",
            dialog.Cancel,
            picture: new Picture(Icons.Pearls, 170),
            buttons:
            [
                new Button("Get more", Face.Orange, Icons.Shop, dialog.Yes),
                new Button("Free pearls", Face.Blue, Icons.Video, dialog.No),
            ]
        );
    }

    public static SceneObject BuildNotEnoughBasic()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            "NotEnoughBasicDialog",
            "Not enough silver",
            "Catch a few more fish, or stock up in the shop.",
            picture: new Picture(Icons.SilverJar, 170),
            buttons: [new Button("Get more", Face.Orange, Icons.Shop, dialog.Yes), new Button("Not now", Face.Blue, pressed: dialog.No)]
        );
    }

    /// <summary>The offer of an item from the shop, with its name as the title and its price on the first button.</summary>
    public static SceneObject BuildStoreOffer()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            "StoreOfferDialog",
            "Special offer",
            "Everything a fresh boat needs for its first week.",
            dialog.Dismiss,
            width: 1080,
            picture: new Row(22)
            {
                Ware(Icons.SilverJar, "Silver", 118),
                Ware(Icons.Pearls, "Pearls", 118),
                Ware(Icons.TackleBox, "Lures", 104, Palette.Rust),
                Ware(Icons.Ticket, "License", 104, Palette.Blue),
            },
            buttons: [new Button("Buy", Face.Orange, Icons.Bundle, dialog.Yes), new Button("Not now", Face.Blue, pressed: dialog.No)]
        );
    }

    static Inset Ware(Sprite picture, string name, float height, Colour? colour = null)
    {
        var image = new Picture(picture, height);
        if (colour is { } tint)
            image.Colour = tint;
        return new Inset(10)
        {
            Colour = Palette.PictureCell,
            Size = new(226, 214),
            Padding = 16,
            Children =
            {
                new Column(0) { Grow = 1, Children = { image } },
                new Text(name, 34),
            },
        };
    }
}
