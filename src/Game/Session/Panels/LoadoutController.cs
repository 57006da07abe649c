/*
 * Lays out the tackle box as a card: a slot for each kind of gear, a scrolling grid with the
 * choices of the open kind, and a bottom row with the challenge and the buttons that lead on. The
 * card starts hidden, and the public Open has to come first, as it hands over the box that the
 * rest reads. A press on a slot opens its kind; a press on a cell changes the box and draws the
 * same kind again. What is chosen is asked of the box at each drawing, and the card itself
 * remembers only which kind is open.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;

/// The open tackle box: what goes on the rod, and all that could.
public sealed class LoadoutController : Card
{
    /// <summary>
    /// The order counts: slots are built from this list and later matched to it by index, so
    /// slots[i] must stay the slot of Kinds[i].
    /// </summary>
    static readonly (GearKind Kind, string Name)[] Kinds =
    [
        (GearKind.Lure, "Lure"),
        (GearKind.Rod, "Rod"),
        (GearKind.Reel, "Reel"),
        (GearKind.Line, "Line"),
    ];

    readonly LakeController lake;
    readonly List<GearSlot> slots;
    readonly Grid choices = new(4, 20) { CellSize = new(238, 250) };
    readonly Text title = new("", 40);
    readonly Text challenge = new("", 32)
    {
        Width = 350,
        Wrap = false,
        ShrinkToFit = true,
        Align = TextAlign.Left,
    };
    readonly Note goal = new("", 28) { Width = 350, Align = TextAlign.Left };
    /// <summary>
    /// Null until the public Open is called; the private Open and Choose use it unchecked.
    /// </summary>
    TackleBox box = null!;
    GearKind shown;

    public LoadoutController(LakeController lake, Action ready)
        : base("Your gear")
    {
        this.lake = lake;
        (At, Shown, Align, Name) = (Place.Center(0, -46), false, Align.Start, "Loadout");
        slots = [.. Kinds.Select(entry => new GearSlot(entry.Name, () => Open(entry.Kind)))];
        Children.Add(
            new Row(36)
            {
                Align = Align.Start,
                Children =
                {
                    new Column(18) { Children = { slots } },
                    new Column(18)
                    {
                        Align = Align.Start,
                        Children =
                        {
                            title,
                            new ScrollView(choices) { Width = 1032, Height = 500 },
                        },
                    },
                },
            }
        );
        Children.Add(
            new Row(28)
            {
                Width = 1420,
                Spread = true,
                Children =
                {
                    new Column(0) { Align = Align.Start, Children = { challenge, goal } },
                    new Button("Shop", Face.Blue, Icons.Shop, () => Overlay.ActiveOverlay?.PressedShop()),
                    new Button("Leave", Face.Blue, Icons.Exit, lake.Leave),
                    new Button("Go fishing", Face.Orange, Icons.Hook, ready),
                },
            }
        );
    }

    public void Open(TackleBox tackle)
    {
        box = tackle;
        Shown = true;
        ShowChallenge();
        Open(GearKind.Lure);
    }

    void ShowChallenge()
    {
        // In a game that is not a SoloGame the cast gives null, so both texts become empty and
        // nothing is left from an earlier opening.
        var data = (lake.Game as SoloGame)?.CurrentChallenge;
        challenge.Value = data?.Challenge is { } current ? $"Challenge: {current.Name}" : "";
        goal.Value = data?.Challenge?.GetGoalText(data, lake.SaveGame) ?? "";
    }

    void Open(GearKind kind)
    {
        shown = kind;
        // Redraws all slots and not just the pressed one, because the slot that was open has to
        // lose its colour and a new choice has to show its name.
        for (var i = 0; i < slots.Count; i++)
            slots[i].Show(box.GetChosen(Kinds[i].Kind), Kinds[i].Kind == kind);
        title.Value = kind switch
        {
            GearKind.Lure => "What will they bite on today?",
            GearKind.Rod => "A longer rod casts farther, a finer one straighter",
            GearKind.Reel => "A strong reel wins the fight",
            _ => "Thin line is hard to see, thick line holds",
        };
        choices.Fill(
            box.GetChoices(kind),
            () => new GearCell(),
            (cell, item) => cell.Show(item, item == box.GetChosen(kind), CountOf(item), () => Choose(item))
        );
    }

    /// <summary>
    /// Null makes the cell hide its count, so gear that is never used up shows no number.
    /// </summary>
    int? CountOf(InventoryItem item) => item.UnlimitedUse ? null : lake.SaveGame.Inventory[item.ID];

    void Choose(InventoryItem item)
    {
        box.Choose(item);
        // Drawing the open kind again moves the highlight to the new choice and updates the name
        // in its slot.
        Open(shown);
    }
}
