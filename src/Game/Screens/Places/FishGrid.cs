using Vantor.Engine.Interface;

/// The fish of a place with their pictures, three in a row.
public sealed class FishGrid : Grid
{
    public FishGrid()
        : base(3, 8) => CellSize = new(141, 86);

    /// The names that are shown, in order.
    public IEnumerable<string> Names => Object.GetAllBelow<Text>(includeInactive: false).Select(static label => label.Value);

    /// Ids that the catalogue lacks are left out.
    public static IEnumerable<Fish> Find(IEnumerable<string> ids) =>
        ids.Distinct().Select(static id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>();

    public void Show(IEnumerable<Fish> fish, Func<Fish, float>? scale = null) =>
        this.Fill(fish, static () => new Cell(), (cell, one) => cell.Show(one, scale?.Invoke(one) ?? 1));

    sealed class Cell : Inset
    {
        readonly Picture picture = new() { Size = new(120, 54) };
        readonly Text label = new("", 22, Font.Bold)
        {
            Width = 133,
            Wrap = false,
            ShrinkToFit = true,
        };

        public Cell()
            : base(-3)
        {
            (Colour, Padding) = (Palette.PictureCell, (4, 2));
            Children.Add([picture, label]);
        }

        public void Show(Fish fish, float scale)
        {
            (label.Value, picture.Sprite, picture.Scale) = (fish.Name ?? "", null, scale);
            fish.LoadIcon(picture);
        }
    }
}
