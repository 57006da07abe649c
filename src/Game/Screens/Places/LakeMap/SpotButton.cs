/*
 * Builds a round map marker whose kind, colours, icon and extras are settled once, in the
 * constructor, from the location's status and the shark flag. Later choices go through IsChosen,
 * whose setter shows the name label and sets the animator's flag; the label's visibility doubles
 * as the stored state. PaintFace reads Kind and IsChosen whenever it paints, and layers the marker
 * from back to front.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The marker of a location on a lake's map. The chosen one grows, flies a flag and tells its name.</summary>
public sealed class SpotButton : Button
{
    public enum Kinds
    {
        New,
        Available,
        Locked,
        Shark,
    }

    /// <summary>
    /// HeadHeight is the distance from the tip to the head's centre. The constructor turns it into
    /// a pivot for a box 76 high: .5 - 58 / 38 / 2 is about -.26, which lies 20 outside the box and
    /// so 58 from its centre.
    /// </summary>
    const float HeadRadius = 38,
        HeadHeight = 58;
    static readonly Sprite Tail = "shapes/stem",
        Pennant = "shapes/pennant";
    /// <summary>
    /// Growing overshoots to 1.28 and settles at 1.2, while Resting has a single key that brings
    /// the scale back to 1.
    /// </summary>
    static readonly Clip Growing = new(.25f) { { "", Change.Scale, (0, 1), (.15f, 1.28f), (.25f, 1.2f) } },
        Resting = new(0) { { "", Change.Scale, (0, 1) } };

    readonly Animator animator = new();
    readonly Pill label;

    public SpotButton(LakeLocation location, LakeData.LocationStatus status, bool hasShark, Action pressed)
        : base("", pressed: pressed)
    {
        var locked = status == LakeData.LocationStatus.Locked;
        // A shark outranks the status: a locked location with a shark gets the red face and the
        // shark icon, yet keeps its level pill and sale banner, since those depend on the status.
        Kind =
            hasShark ? Kinds.Shark
            : locked ? Kinds.Locked
            : status == LakeData.LocationStatus.Available ? Kinds.Available
            : Kinds.New;
        (Face, var icon) = Kind switch
        {
            Kinds.Shark => (Face.Red, Icons.Shark),
            Kinds.Locked => (Face.Grey, Icons.Lock),
            Kinds.New => (Face.Gold, Icons.Hook),
            _ => (Face.Blue, Icons.Hook),
        };
        // The pivot is at the marker's tip, so that it grows from there.
        (Name, Size, At) = (
            location.Name ?? "",
            new(HeadRadius * 2),
            Place.Center() with
            {
                Pivot = new(.5f, .5f - HeadHeight / HeadRadius / 2),
            }
        );
        label = new Pill(Name, fill: Palette.Cream, ink: Palette.Ink, height: 38)
        {
            At = Place.On(.5f, 0, 0, -48),
            Shown = false,
            Text =
            {
                Font = Font.Heavy,
                FontSize = 26,
                Wrap = false,
            },
        };
        Children.Add([new Picture(icon, 44) { At = Place.Center(0, locked ? 5 : 0) }, label]);
        if (locked)
        {
            Children.Add(
                new Pill($"LVL {location.UnlockLevel}", fill: Palette.Deep, ink: Palette.Amount, height: 32)
                {
                    Name = "Level",
                    At = Place.On(.5f, 0, 0, 4),
                    Text =
                    {
                        Font = Font.Heavy,
                        FontSize = 26,
                        Wrap = false,
                    },
                }
            );
            var banner = new SaleBanner(22) { At = Place.On(1, .7f, 38) };
            banner.Initialize(VeveduZoz.Instance.Store.Get(location.PermanentUnlockID));
            Children.Add(banner);
        }
        else if (Kind == Kinds.New)
            Children.Add(new Sticker("New", fontSize: 22) { At = Place.On(0, 1, -6, -6), Components = { new LakeSpotShakeController() } });
        animator.State("Normal", Resting);
        animator.State("Active", Growing);
        animator.Go("Normal", "Active", "Active");
        animator.Go("Active", "Normal", "!Active");
        Components.Add(animator);
    }

    public Kinds Kind { get; }

    public bool IsChosen
    {
        get => label.Shown;
        set
        {
            label.Shown = value;
            animator.SetBool("Active", value);
        }
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        var (center, time) = (area.Center, Clock.UnscaledTime);
        // Two rings run half a cycle apart, each taking 1 / .45, or about 2.2 seconds. A ring
        // starts at .2 of its measure and fully opaque, and ends at 1.2 and transparent, so its
        // jump back to the start isn't seen.
        for (var ring = 0; ring < 2 && Kind != Kinds.Locked; ring++)
        {
            var age = (time * .45f + ring * .5f) % 1;
            painter.Ring(Area.Around(default, new Vector2(84, 40) * (.2f + age)), 99, 3, Palette.Amount.WithAlpha(1 - age));
        }
        // The flag goes under the head: its pole starts 38 above the centre, and the orange disc
        // of radius 46 covers the lowest 8 units.
        if (IsChosen)
            PaintFlag(painter, center + new Vector2(0, HeadRadius), time);
        painter.DropShadow(area.Shrunk(-4), HeadRadius + 4, large: false);
        painter.Draw(Tail, new Area(-22, -1, 44, 30), IsChosen ? Palette.Orange : Palette.Cream);
        if (glow > 0)
            painter.Ring(area.Shrunk(-14), 99, 5, Palette.Cream.Faded(glow));
        // The discs go from large to small so that each leaves a rim of the one below: 46 when
        // chosen, then 41, then 36.
        if (IsChosen)
            painter.Circle(center, HeadRadius + 8, Face.Orange.Colours);
        painter.Circle(center, HeadRadius + 3, Palette.Cream);
        painter.Circle(center, HeadRadius - 2, Kind == Kinds.Locked ? Palette.Lake : face.Colours);
    }

    static void PaintFlag(Painter painter, Vector2 foot, float time)
    {
        // Two sines of different speed are added, so the sway stays within 9 either way and looks
        // uneven. The pole is painted afterwards and hides the pennant's inner edge.
        painter.DrawTurned(
            Pennant,
            new Area(foot.X - 1, foot.Y + 20, 46, 28),
            Face.Red.Colours,
            MathF.Sin(time * 5) * 6 + MathF.Sin(time * 8.3f) * 3
        );
        painter.Fill(new Area(foot.X - 3, foot.Y, 6, 52), 3, Palette.Cream);
    }
}
