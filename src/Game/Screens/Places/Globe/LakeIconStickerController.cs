/*
 * Keeps a centered row of round stickers. The three setters go through Set, which shows or hides
 * one sticker, updates the list of active ones and spaces the row anew. The widgets stay children
 * throughout; only their visibility and position change.
 */
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The stickers on a lake's pin: a centered row, in the order in which they were switched on.</summary>
public sealed class LakeIconStickerController : Widget
{
    readonly List<Widget> activeStickers = [];

    public LakeIconStickerController() => Children.Add([LegendarySticker, TournamentSticker, SharkAttackSticker]);

    public Widget LegendarySticker { get; } = new RoundSticker(Icons.Crown, Face.Green);
    public Widget TournamentSticker { get; } = new RoundSticker(Icons.Trophy, Face.Gold);
    public Widget SharkAttackSticker { get; } = new RoundSticker(Icons.Shark, Face.Red);
    public float StickerDistance { get; init; } = 175;

    public void SetLegendarySticker(bool shown) => Set(LegendarySticker, shown);

    public void SetTournamentSticker(bool shown) => Set(TournamentSticker, shown);

    public void SetSharkAttackSticker(bool shown) => Set(SharkAttackSticker, shown);

    void Set(Widget sticker, bool shown)
    {
        sticker.Shown = shown;
        // Switching on a sticker that is already on keeps its place; switching it off and on again
        // moves it to the end.
        if (!shown)
            activeStickers.Remove(sticker);
        else if (!activeStickers.Contains(sticker))
            activeStickers.Add(sticker);
        // Offsets count from the middle: at a distance of 175, three stickers land on -175, 0 and
        // 175, two on -87.5 and 87.5.
        for (var i = 0; i < activeStickers.Count; i++)
            activeStickers[i].Box.Position = new(StickerDistance * (i - (activeStickers.Count - 1) / 2f), 0);
    }

    sealed class RoundSticker : Graphic, IReadable
    {
        readonly Sprite icon;
        readonly Face face;

        public RoundSticker(Sprite icon, Face face)
        {
            this.icon = icon;
            this.face = face;
            At = Place.Center();
            Size = new(170);
            Shown = false;
        }

        string IReadable.Reading => $"sticker {icon.Name}";

        protected override void Paint(Painter painter, Area area)
        {
            // At the size of 170 the cream disc has radius 85 and the coloured one 73, which
            // leaves a rim 12 wide.
            painter.Circle(area.Center, area.Width / 2, Palette.Cream);
            painter.Circle(area.Center, area.Width / 2 - 12, face.Colours);
            painter.Draw(icon, area.Shrunk(32), face.Ink);
        }
    }
}
