/*
 * Shows toggles, switches, tabs, sliders and text fields in their states, once on a dark panel and
 * once on a paper card. All lists the kinds, and Of turns each into a row with one control for
 * each state.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Things to switch, slide and type in, in every state; on dark ground and on paper.</summary>
static class ChoicesPage
{
    public static Widget Build() =>
        new Row(40)
        {
            Align = Align.Start,
            Pack = Align.Start,
            Children =
            {
                new Panel(18) { Align = Align.Start, Children = { All() } },
                new Card(18) { Align = Align.Start, Children = { All() } },
            },
        };

    /// <summary>
    /// Called once for each ground and makes new widgets each time, so the panel and the card share
    /// none.
    /// </summary>
    static IEnumerable<Widget> All()
    {
        yield return Of(() => new Toggle("Off"));
        yield return Of(() => new Toggle("On", true));
        yield return Of(() => new Switch("Off"));
        yield return Of(() => new Switch("On", true));
        yield return Of(() => new Tab("Tab", Icons.Lure));
        yield return Of(() => new Tab("Tab", Icons.Lure) { IsOn = true });
        yield return Of(() => new Slider(.6f));
        yield return Of(() => new TextField("Name"));
        yield return Of(() => new TextField("Name") { Value = "Runa" });
    }

    static Row Of(Func<Control> make)
    {
        var row = new Row(18);
        foreach (var control in States.Of(make, canBePressed: false))
        {
            // One width for all kinds, so that the states line up in columns from row to row.
            control.Width = 196;
            row.Add(control);
        }
        return row;
    }
}
