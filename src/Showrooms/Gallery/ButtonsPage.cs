/*
 * Lays out buttons as a table with a row for each kind and a column for each state. States.Of
 * takes a function that makes a button and yields one for each state, and Build puts these into
 * grids of four columns. The right side does the same for round buttons and adds two with captions
 * and badges.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Everything that can be pressed, in every state.</summary>
static class ButtonsPage
{
    /// <summary>
    /// Each entry becomes a row of the table; without an icon the button has only its label.
    /// </summary>
    static readonly (string Label, Face Face, Sprite? Icon)[] Kinds =
    [
        ("Main", Face.Orange, null),
        ("Second", Face.Blue, Icons.Fish),
        ("Claim", Face.Green, null),
        ("Sell all", Face.Red, null),
        ("Reward", Face.Gold, Icons.Gift),
        ("Plain", Face.Cream, null),
    ];

    public static Widget Build()
    {
        // The rows come out whole only if States.Of yields as many buttons as there are columns;
        // otherwise the kinds would run into each other.
        var buttons = new Grid(4) { CellSize = new(222, 88), Gap = new(26, 30) };
        foreach (var (label, face, icon) in Kinds)
            buttons.Children.Add(States.Of(() => new Button(label, face, icon) { LabelSize = 40 }));

        // A radius of 42 makes a button 84 across, which fits the cell of 92 by 96.
        var round = new Grid(4, 20) { CellSize = new(92, 96) };
        foreach (
            var (icon, face) in new[]
            {
                (Icons.Settings, Face.Blue),
                (Icons.Gift, Face.Gold),
                (Icons.Plus, Face.Green),
                (Icons.Cross, Face.Red),
                (Icons.Next, Face.Cream),
            }
        )
        foreach (var button in States.Of(() => new RoundButton(icon, face, radius: 42)))
            round.Add(new Row(0) { button });
        return new Row(60)
        {
            Align = Align.Start,
            Pack = Align.Start,
            Children =
            {
                new Column(18)
                {
                    // The cells are 222 wide with a gap of 26, as in the grid of buttons below, so
                    // each state's name stands above its column.
                    new Grid(4, 26)
                    {
                        CellSize = new(222, 40),
                        Children = { States.All.Select(static state => new Text(state, 30) { Colour = Palette.Amount }) },
                    },
                    buttons,
                },
                new Column(18)
                {
                    new Text("Round", 30) { Colour = Palette.Amount },
                    round,
                    new Row(44)
                    {
                        Padding = new Edges(0, 24, 0, 60),
                        Children =
                        {
                            new RoundButton(Icons.Gift, Face.Gold, caption: "Rewards") { Children = { new Badge(3) } },
                            new RoundButton(Icons.Inbox, Face.Blue, caption: "Inbox") { Children = { new Badge(12) } },
                        },
                    },
                },
            },
        };
    }
}
