using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Ui;

/// A place for a kept fish: free, not yet the player's, or with a fish and the time until it is worth most.
public sealed class ClaimDialogTidehaulCell : Button
{
    static readonly Colour Line = Palette.Glass.WithAlpha(.4f);

    readonly Text time = new("", 26) { Wrap = false };
    readonly CountdownTimer timer;
    readonly Meter progress = new(height: 10) { Width = 86, IsSmooth = false };
    readonly Column waiting = new(6) { At = Place.Bottom(12) };
    readonly Picture sign = new(Icons.Plus, 44) { At = Place.Center(), Colour = Palette.Glass.WithAlpha(.7f) };

    public ClaimDialogTidehaulCell(int index)
    {
        (CellIndex, Size, Name) = (index, new(108, 132), $"Slot {index + 1}");
        timer = new CountdownTimer { Timer = time, ExpiredMessage = "Ready!" };
        waiting.Children.Add(progress);
        waiting.Children.Add(time);
        Components.Add(timer);
        Children.Add(FishIcon);
        Children.Add(waiting);
        Children.Add(sign);
    }

    public int CellIndex { get; }
    public Picture FishIcon { get; } = new() { Size = new(100, 66), At = Place.Top(8) };
    public TidehaulManager.SlotStatus Status { get; private set; }
    public FishCaughtData.FishCaughtEntry? DisplayedFish { get; private set; }
    public bool IsReady => DisplayedFish is { } fish && TidehaulManager.GetCurrentRedemptionPercent(fish) >= 1;

    public void Initialize(SaveGame saveGame)
    {
        Status = saveGame.Tidehaul.GetSlotStatus(CellIndex);
        DisplayedFish = saveGame.Tidehaul.GetFishInSlot(CellIndex);
        FishIcon.Shown = waiting.Shown = DisplayedFish != null;
        sign.Shown = DisplayedFish == null;
        sign.Sprite = Status == TidehaulManager.SlotStatus.Locked ? Icons.Lock : Icons.Plus;
        Interactable = Status != TidehaulManager.SlotStatus.Locked;
        if (DisplayedFish is not { } fish)
            return;
        if (fish.Fish.ToFishEntry().ReferenceFish is { } species)
            species.LoadIcon(FishIcon.Await(Icons.Fish));
        else
            FishIcon.Sprite = Icons.FishMissing;
        timer.ToDate = TidehaulManager.GetRedemptionTime(fish);
    }

    /// A fish that has just been put there.
    public void AnimateFishIntoPlace() => FishIcon.Object.AddAction(Tween.Scale(FishIcon.Transform, .3f, [0, 1.35f, 1]));

    protected override void OnUpdate()
    {
        if (DisplayedFish is not { } fish)
            return;
        progress.Value = TidehaulManager.GetCurrentRedemptionPercent(fish);
        progress.Face = progress.Value >= 1 ? Face.Green : Face.Gold;
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        var ready = IsReady;
        painter.Fill(area, 18, ready ? Face.Green.Colours.Faded(.55f) : Palette.Inset.WithAlpha(.8f));
        painter.Ring(area, 18, 3, Colour.Lerp(ready ? Palette.Cream : Line, Palette.Orange, glow));
    }
}
