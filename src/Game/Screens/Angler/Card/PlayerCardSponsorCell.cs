/*
 * Lays a sponsor's badge beside one of two panels of equal width: name and slogan when the angler
 * has the sponsor, or the achievement to complete when not. The constructor puts both panels in
 * the row; Initialize shows exactly one of them and fills the texts of both. Paint takes the
 * ground from Unlocked.Shown, so that flag doubles as the state of the cell.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A sponsor that the angler has, or the achievement that would win it.</summary>
public sealed class PlayerCardSponsorCell : Row, ISurface
{
    /// <summary>
    /// The placeholder takes the achievement's name, which stands larger and in white on the middle
    /// line.
    /// </summary>
    public const string AchievementRequiredFormat = "Complete\n<color=white><size=32>{0}</size></color>\nTo Unlock";

    readonly Text sponsorName = new("", 34) { Align = TextAlign.Left, Colour = Palette.Amount },
        slogan = new Note("", 24) { Align = TextAlign.Left, LineSpacing = .85f },
        task = new Note("", 24)
        {
            Align = TextAlign.Right,
            Size = new(180, 100),
            LineSpacing = .85f,
            ShrinkToFit = true,
        };
    readonly Picture padlock = new(Icons.Lock, 36) { At = Place.On(.9f, .1f) };

    public PlayerCardSponsorCell()
        : base(18)
    {
        (Height, Padding) = (106, (18, 0));
        var badge = new Column(0) { Size = new(88), Children = { SponsorIcon, padlock } };
        Unlocked.Add([sponsorName, slogan]);
        Locked.Add([AchievementRequired, task]);
        Children.Add([badge, Unlocked, Locked]);
    }

    public Picture SponsorIcon { get; } = new() { Size = new(88) };
    public Column Unlocked { get; } = new(-2) { Width = 480, Align = Align.Stretch };
    public Row Locked { get; } = new(10) { Width = 480 };
    public Text AchievementRequired { get; } =
        new("", 24, Font.Bold)
        {
            Width = 290,
            IsNote = true,
            Align = TextAlign.Left,
            LineSpacing = .85f,
            Wrap = false,
            ShrinkToFit = true,
        };

    Colour ISurface.Ink => Palette.Cream;
    Colour ISurface.NoteInk => Palette.Note;
    Colour ISurface.InkShadow => Colour.Clear;

    /// <summary>Shows a sponsor. One that the angler lacks and no achievement awards is hidden.</summary>
    public void Initialize(Sponsorship sponsorship, bool unlocked)
    {
        sponsorship.LoadIcon(SponsorIcon);
        Unlocked.Shown = unlocked;
        Locked.Shown = !unlocked;
        padlock.Shown = !unlocked;
        SponsorIcon.Opacity = unlocked ? 1 : .4f;
        sponsorName.Value = sponsorship.Name ?? "";
        slogan.Value = sponsorship.Description;
        // Takes the first achievement whose award holds this sponsorship's ID. An achievement
        // without an award yields null and is passed over.
        var achievement = VeveduZoz
            .Instance.AllActions.GetItems<EvaluatedAchievement>()
            .FirstOrDefault(known => known.Award?.GetInventory(sponsorship.ID) != null);
        // An unlocked sponsor is shown even if no achievement awards it. When the cell is hidden
        // the lines below still run, and the missing name is formatted as empty text.
        Shown = unlocked || achievement != null;
        AchievementRequired.Value = string.Format(CultureInfo.CurrentCulture, AchievementRequiredFormat, achievement?.Name);
        task.Value = achievement?.Description ?? "";
    }

    protected override void Paint(Painter painter, Area area) =>
        painter.Fill(area, 16, Unlocked.Shown ? new Gradient(Palette.Blue, Palette.Lake) : (Gradient)Palette.Deep);
}
