/*
 * Shows one fishing line with its fill level, a buy or refill button and a button to put it into
 * use. Initialize derives the whole state from the visit and the bundle, so it must run before
 * Line or Use is needed and again when the stock changes. Use puts the line into the visit's
 * tackle box, if there is one, and leaves the shop.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A spool: how much is left on it, and what it costs to fill it.</summary>
public sealed class ShopDisplayItemFishingLine : ShopDisplayItem
{
    const float Inner = 217,
        ButtonHeight = 56;

    readonly Note left = new("", 26) { Wrap = false };
    readonly Meter durabilityBar = new(0, Face.Green, 20) { Width = Inner };
    readonly Row locked = new(0) { Height = ButtonHeight + 6 };
    readonly Pill unlockLevel = new("", Icons.Lock, Palette.InkNote, height: 48);
    readonly UseButton useButton;

    public ShopDisplayItemFishingLine()
        : base(10, 34, ButtonHeight)
    {
        Padding = new Edges(12, 10, 12, 16);
        Pack = Align.Start;
        Image.Size = new(104);
        Title.Width = 105;
        BuyButton.Width = Inner;
        useButton = new UseButton(Use, ButtonHeight) { Width = Inner };
        locked.Add(unlockLevel);
        var buy = new Row(0) { Height = ButtonHeight + 6, Children = { BuyButton, locked } };
        Children.Add([
            new Row(8)
            {
                Image,
                new Column(0) { Title, left },
            },
            durabilityBar,
            buy,
            useButton,
            Banner,
        ]);
    }

    public FishingLine Line { get; private set; } = null!;

    public override void Initialize(ShopVisit visit, HalvikStoreItemBundle item)
    {
        base.Initialize(visit, item);
        // The bundle's primary item has to be a fishing line; the cast throws for other gear.
        Line = (FishingLine)GearLadder.GearOf(item)!;
        // During a visit with a tackle box its count is used, otherwise the one in the save game.
        var count = visit.TackleBox?.CountOf(Line) ?? visit.SaveGame.Inventory[Line.ID];
        var capacity = (int)item.Contents[0].Amount;
        Colour = item.Family == TackleBox.Saltwater ? ShopPageRods.SaltwaterColor : Palette.PictureCell;
        Title.Value = GearFacts.GetDescriptionWithCorrectUnit(item.Description);
        left.Value =
            count >= capacity ? "Full"
            : count > 0 ? $"{count} of {capacity}"
            : "Empty";
        durabilityBar.Value = count / (float)capacity;
        // The limits are exclusive: 50 of 200 is exactly .25 and therefore red, while 51 is gold.
        durabilityBar.Face = durabilityBar.Value switch
        {
            > .5f => Face.Green,
            > .25f => Face.Gold,
            _ => Face.Red,
        };
        locked.Shown = item.UnlockLevel > visit.SaveGame.GameData.Player.Level;
        unlockLevel.Text.Value = $"LVL {item.UnlockLevel}";
        // A locked spool is dimmed only when it is empty, since a line that the player still has
        // can be used.
        Image.Opacity = locked.Shown && count < 1 ? .45f : 1;
        BuyButton.Shown = !locked.Shown;
        if (count > 0 && !BuyButton.Price.IsLong)
            BuyButton.Label = "REFILL";
        // Only narrows what the base class decided, so a full spool can't be bought and a button
        // that was already disabled stays so.
        BuyButton.Interactable &= count < capacity;
        useButton.Show(visit, Line.ID, count > 0, visit.TackleBox?.IsInUse(Line) == true);
    }

    public void Use()
    {
        Visit.TackleBox?.Choose(Line);
        ShopVisit.GoBack();
    }
}
