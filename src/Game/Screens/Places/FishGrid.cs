using System.Numerics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The fish of a place with their pictures. The fewer there are, the larger they are shown.</summary>
public sealed class FishGrid : Grid
{
    public FishGrid()
        : base(3, 8) { }

    /// <summary>The names that are shown, in order.</summary>
    public IEnumerable<string> Names => Object.GetAllBelow<Text>(includeInactive: false).Select(static label => label.Value);

    /// <summary>Finds fish by their ids; those that the catalogue lacks are left out.</summary>
    public static IEnumerable<Fish> Find(IEnumerable<string> ids) =>
        ids.Distinct().Select(static id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>();

    public void Show(IEnumerable<Fish> fish, Func<Fish, float>? scale = null)
    {
        var all = fish.ToList();
        (Columns, CellSize) = all.Count switch
        {
            <= 4 => (2, new Vector2(215, 98)),
            <= 9 => (3, new Vector2(141, 86)),
            _ => (3, new Vector2(141, 76)),
        };
        this.Fill(all, static () => new Cell(), (cell, one) => cell.Show(one, CellSize, scale?.Invoke(one) ?? 1));
    }

    sealed class Cell : Inset
    {
        readonly Picture picture = new();
        readonly Text label = new("", 22, Font.Bold) { Wrap = false, ShrinkToFit = true };

        public Cell()
            : base(-3)
        {
            (Colour, Padding) = (Palette.PictureCell, (4, 2));
            Children.Add([picture, label]);
        }

        public void Show(Fish fish, Vector2 size, float scale)
        {
            (picture.Size, label.Width, label.FontSize) = (size - new Vector2(21, 32), size.X - 8, size.X > 200 ? 26 : 22);
            (label.Value, picture.Sprite, picture.Scale) = (fish.Name ?? "", null, scale);
            fish.LoadIcon(picture);
        }
    }
}
