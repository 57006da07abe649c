/*
 * Puts a sample question card on a canvas, with a text below that tells which callback ran last.
 * Closing the card and pressing either button each write their own words there, so the callbacks
 * can be checked by eye.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

/// Every part of the interface in every state, a few pages of it.
public static class Gallery
{
    public static void Build(Scene scene)
    {
        // Made before the canvas because the callbacks capture it; the same object is then added
        // as a child, so a new value shows on the screen.
        var answer = new Text("Nothing yet", 38) { At = Place.Bottom(60) };
        scene.Add(new Canvas("Gallery")
        {
            Children =
            {
                new Panel { At = Place.Fill(-40) },
                answer,
                new Card("Row back to shore?", closed: () => answer.Value = "Closed")
                {
                    Width = 980,
                    Children =
                    {
                        new Text("There are 6 minutes left on your outing.<br>The <color=#AE400C>3 fish</color> in your net go to market.", 42, Font.Body) { Colour = Palette.Ink },
                        new Row(28)
                        {
                            new Button("Row home", Face.Blue, Icons.Home, () => answer.Value = "Going home"),
                            new Button("Keep fishing", Face.Orange, Icons.Hook, () => answer.Value = "Staying out"),
                        },
                    },
                },
            },
        });
    }
}
