using System.Numerics;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A lake's pin on the globe: its picture and name, whether it is locked, and what is going on there.</summary>
public sealed class LakeIconIdentifier : Button
{
    const float HeadRadius = 43,
        HeadHeight = 58,
        LockedScale = .86f,
        ChosenScale = 1.18f;
    static readonly Sprite Tail = "shapes/stem";

    readonly Picture picture = new() { At = Place.Fill(2) };
    readonly Group group = new();
    readonly Pill label;
    readonly SaleBanner saleBanner = new(22) { At = Place.On(0, .7f, -38) };

    /// <summary>The places of the lake and of the pin's tip, in units from the middle of the window.</summary>
    Vector2 foot,
        tip;
    Vector2 aside;
    float depth,
        emphasis = 1;

    public LakeIconIdentifier(Lake lake, Action<LakeIconIdentifier> hit)
        : base("", Face.Cream)
    {
        Name = lake.Name ?? lake.ID;
        VeveduZozID = lake.ID;
        Location = lake.Position;
        BetaLake = lake.IsBeta;
        At = Place.Center();
        Size = new(HeadRadius * 2);
        Pressed = () => hit(this);
        Components.Add(group);
        picture.Components.Add(Desaturation);
        lake.LoadIcon(picture);
        label = new Pill(Name, fill: Palette.Deep, height: 40) { At = Place.On(.5f, 0, 0, -36), TakesPointer = true };
        (label.Text.Font, label.Text.FontSize, label.Text.Wrap) = (Font.Heavy, 26, false);
        Lock.Add([
            new Inset
            {
                At = Place.Fill(2),
                Radius = HeadRadius,
                Colour = Palette.Lake.WithAlpha(.8f),
            },
            new Picture(Icons.Lock, 42) { Colour = Palette.Cream, At = Place.Center(0, 6) },
            UnlockLevelNumber,
        ]);
        Children.Add([picture, label, Lock, Stickers, saleBanner]);
    }

    public string VeveduZozID { get; }

    /// <summary>The lake's longitude and latitude.</summary>
    public Vector2 Location { get; }

    /// <summary>Whether the pin is shown only while `ShowBetaLakesInNonBeta` of the tuning values is on.</summary>
    public bool BetaLake { get; }

    /// <summary>Whether the lake's card is open.</summary>
    public bool IsChosen { get; set; }
    public bool Glow { get; private set; }
    public Column Lock { get; } = new() { At = Place.Fill() };
    public Pill UnlockLevelNumber { get; } =
        new("", fill: Palette.Deep, ink: Palette.Amount, height: 36)
        {
            At = Place.On(.5f, 0, 0, 6),
            Text =
            {
                Font = Font.Heavy,
                FontSize = 28,
                Wrap = false,
            },
        };
    public SaturationBrightnessContrast Desaturation { get; } = new() { Saturation = .1f, Brightness = .31f };
    public LakeIconStickerController Stickers { get; } = new() { At = Place.On(1, 1, -6, -10), Scale = .26f };

    /// <summary>Shows whether the lake is open. A level of -1 hides the lock.</summary>
    public void SetAvailability(LakeData.LocationStatus status, int level, IStoreItem? storeItem, SaveGame saveGame, DateTime referenceDate)
    {
        var locked = status == LakeData.LocationStatus.Locked;
        (Lock.Shown, Desaturation.Enabled, Glow) = (locked && level >= 0, locked, !locked);
        if (Lock.Shown)
            UnlockLevelNumber.Text.Value = $"LVL {level}";
        saleBanner.Initialize(storeItem);
        if (VeveduZoz.Instance.Lakes.Get(VeveduZozID) is not { } lake)
            return;
        Stickers.SetLegendarySticker(lake.LegendaryPromotion);
        Stickers.SetTournamentSticker(lake.TournamentSticker);
        Stickers.SetSharkAttackSticker(
            lake.SharkLocation != -1 || (lake.IsSaltwater && saveGame.Schedule.GetCurrentSharkLocation(referenceDate) >= 0)
        );
    }

    protected override void OnStart()
    {
        if (BetaLake && !GameplayConfigurationConstants.Instance.ShowBetaLakesInNonBeta)
            Shown = false;
    }

    /// <summary>The room that the pin needs, which shrinks to nothing as it goes behind the ball.</summary>
    Vector2 Room =>
        new Vector2(label.Shown ? MathF.Max(label.Text.PreferredWidth + 50, 120) : 150, label.Shown ? 170 : 160) * Scale * group.Opacity;

    internal void Begin(Vector3 projected)
    {
        (foot, depth) = (new(projected.X, projected.Y), projected.Z);
        tip = foot;
        emphasis = Maths.MoveTowards(
            emphasis,
            IsChosen ? ChosenScale
                : Glow ? 1
                : LockedScale,
            Clock.UnscaledDeltaTime * 1.5f
        );
        Scale = emphasis * float.Lerp(.62f, 1, Maths.SmoothRamp(0, .7f, depth));
        group.Opacity = Shown ? Maths.SmoothRamp(.12f, .22f, depth) : 0;
        group.TakesPointer = group.Opacity > .5f;
        // Names are hidden near the edge of the ball, where they would push other pins off it.
        label.Shown = IsChosen || (Glow && depth > .66f);
    }

    /// <summary>Pushes two pins apart as far as their ovals overlap. The one that needs less room gives way more.</summary>
    internal void KeepApartFrom(LakeIconIdentifier other)
    {
        if (group.Opacity == 0 || other.group.Opacity == 0)
            return;
        var (room, otherRoom) = (Room, other.Room);
        var reach = (room + otherRoom) / 2;
        var apart = (tip - other.tip + new Vector2(.01f, 0)) / reach;
        if (apart.Length() is < 1 and var distance)
        {
            var push = apart / distance * (1 - distance) * reach * .6f / (room.X + otherRoom.X);
            (tip, other.tip) = (tip + push * otherRoom.X, other.tip - push * room.X);
        }
    }

    /// <summary>Keeps the tip on the ball, and the whole pin below a height.</summary>
    internal void KeepInSight(Vector2 center, float top)
    {
        if (Vector2.Distance(tip, center) is > Globe.Radius and var distance)
            tip = Vector2.Lerp(center, tip, Globe.Radius / distance);
        tip.Y = MathF.Min(tip.Y, top - (HeadHeight + HeadRadius) * Scale);
    }

    /// <summary>Moves the pin smoothly to where its neighbours have pushed it.</summary>
    internal void Settle()
    {
        aside = Vector2.Lerp(aside, tip - foot, 1 - MathF.Exp(-12 * Clock.UnscaledDeltaTime));
        tip = foot + aside;
        Box.Position = tip + new Vector2(0, HeadHeight * Scale);
    }

    /// <summary>Paints the lake as a dot on the globe, and a dotted line to a pin that had to move aside.</summary>
    internal void PaintTrail(Painter painter)
    {
        if (group.Opacity == 0)
            return;
        painter.Circle(foot, 8, Palette.Cream.WithAlpha(group.Opacity));
        painter.Circle(foot, 5, Palette.Orange.WithAlpha(group.Opacity));
        var way = Vector2.Distance(foot, tip);
        for (var along = 14f; along < way; along += 9)
            painter.Circle(Vector2.Lerp(foot, tip, along / way), 2.6f, Palette.Cream.WithAlpha(group.Opacity));
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        var colours = IsChosen ? Face.Orange.Colours : Palette.Cream;
        if (Glow)
            painter.Shadow(area.Shrunk(-12 - 4 * MathF.Sin(Clock.UnscaledTime * 3)), HeadRadius * 2, 8, Palette.Amount.WithAlpha(.75f));
        else
            painter.DropShadow(area, HeadRadius, large: false);
        if (glow > 0)
            painter.Ring(area.Shrunk(-13), HeadRadius * 2, 5, Palette.Cream.Faded(glow));
        painter.Draw(Tail, new Area(area.Center.X - 24, area.Center.Y - HeadHeight - 2, 48, 30), colours.Bottom);
        painter.Circle(area.Center, HeadRadius + (IsChosen ? 5 : 2), colours);
    }
}
