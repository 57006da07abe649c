/*
 * Builds the dialog that offers one product of the store. `Register` adds the layout from `Build`
 * under a template name, and `About` makes a message with that same name, whose callback fills the
 * dialog through `Show`. `Build` sets the picture and text fields that `Show` then writes to, so
 * it has to come first.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Desktop;

/// <summary>What the store asks before it hands something over.</summary>
public sealed class StoreQuestion : Dialog
{
    const string Template = "StoreQuestion";

    Picture goods = null!;
    Text title = null!,
        description = null!;

    public static void Register() =>
        ScreenTemplates.Add<StoreQuestion>(
            Template,
            Build,
            static question =>
            {
                // The sample is the third offer, so `ReadAll` has to give at least three.
                var offer = LocalStore.Offer.ReadAll()[2];
                question.Show(new(new(offer.ID), offer.Metadata), wasTaken: false);
            }
        );

    public static PrefabDialogMessage About(Product product, bool wasTaken) =>
        new(Template, made => made.Require<StoreQuestion>().Show(product, wasTaken));

    void Show(Product product, bool wasTaken)
    {
        (title.Value, description.Value) = (product.Metadata.LocalizedTitle, product.Metadata.LocalizedDescription);
        // Without an item for this product ID the pattern fails on null, and the picture stays as
        // it was, which in a new dialog is the gift from `Build`.
        if (
            VeveduZoz.Instance.Store.FirstOrDefault(item => item.Product?.ProductID == product.Definition.ID)
            is Vantor.Config.File.Item sold
        )
            sold.LoadIcon(goods);
        Message = wasTaken
            ? "You have had this one today.\nThere will be another tomorrow."
            : "No real money is asked.\nYou can have this once a day.";
        // Counts on `Build` listing "Take it" first: with the order swapped, a product already
        // taken today would lock "Not now" instead.
        Buttons[0].Interactable = !wasTaken;
    }

    static SceneObject Build()
    {
        var dialog = new StoreQuestion();
        var words = new Column(6)
        {
            Grow = 1,
            Align = Align.Stretch,
            Children =
            {
                (dialog.title = new Heading("") { Align = TextAlign.Left }),
                (dialog.description = new Note("", 32) { Align = TextAlign.Left }),
            },
        };
        return dialog.OnCard(
            Template,
            "On the house",
            picture: new Inset
            {
                Colour = Palette.PictureCell,
                Padding = (28, 20),
                Align = Align.Stretch,
                Children =
                {
                    new Row(30) { (dialog.goods = new Picture(Icons.Gift) { Size = new(210, 190) }), words },
                },
            },
            buttons: [new Button("Take it", Face.Orange, Icons.Gift, dialog.Yes), new Button("Not now", Face.Blue, pressed: dialog.No)]
        );
    }
}
