using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>Paper with things on it, from top to bottom. Presses on it go no further.</summary>
public class Card : Column, ISurface
{
    public Card(float gap = 24)
        : base(gap) => (TakesPointer, Padding) = (true, 30);

    /// <summary>A card with its title on a plank across the upper edge, and a close button when there is something to call.</summary>
    public Card(string title, Action? closed = null, float gap = 36)
        : this(gap)
    {
        Padding = new Edges(48, 96, 48, 52);
        Children.Add(Plank = new Plank(title) { At = Place.On(.5f, 1, 0, -8) });
        if (closed != null)
            Children.Add(new RoundButton(Shapes.Cross, Face.Red, closed, radius: 40) { Name = "Close", At = Place.On(1, 1, -14, -10) });
    }

    public Plank? Plank { get; }

    Colour ISurface.Ink => Palette.Ink;
    Colour ISurface.NoteInk => Palette.InkNote;
    Colour ISurface.InkShadow => Colour.Clear;

    public float Radius { get; set; } = 36;
    public bool Grain { get; set; } = true;

    /// <summary>An orange frame around it.</summary>
    public bool Selected { get; set; }

    /// <summary>A grey veil over everything on the card.</summary>
    public bool Locked
    {
        get => veil?.Shown == true;
        set
        {
            if (veil == null && value)
                Children.Add(veil = new Veil());
            if (veil != null)
                veil.Shown = value;
        }
    }

    Veil? veil;

    /// <summary>Whether the card casts only the small shadow of one that lies close to the ground, as small cards in rows do.</summary>
    public bool IsFlat { get; set; }

    protected override void Paint(Painter painter, Area area)
    {
        if (Selected)
        {
            var frame = new Area(area.Left - 8, area.Bottom - 14, area.Width + 16, area.Height + 22);
            painter.Fill(frame, Radius + 8, Face.Orange.Colours);
        }
        painter.Paper(area, Radius, Grain, !IsFlat);
    }
}

sealed class Veil : Graphic
{
    static readonly Colour Grey = "#6F8B978C";

    public Veil() => At = Place.Fill();

    protected override void Paint(Painter painter, Area area)
    {
        var card = Object.Parent!.Get<Card>()!;
        painter.Fill(new Area(area.Left, area.Bottom - 6, area.Width, area.Height + 6), card.Radius, Grey);
    }
}

/// <summary>A dark surface for what lies over scenery.</summary>
public class Panel : Column, ISurface
{
    public Panel(float gap = 24)
        : base(gap) => (TakesPointer, Padding, Opacity) = (true, 30, .96f);

    public float Radius { get; set; } = 32;

    Colour ISurface.Ink => Palette.Cream;
    Colour ISurface.NoteInk => Palette.Note;
    Colour ISurface.InkShadow => Colour.Clear;

    protected override void Paint(Painter painter, Area area) => painter.DarkPanel(area, Radius);
}

/// <summary>A hollow in a panel, or a cell on paper.</summary>
public class Inset : Column
{
    public Inset(float gap = 12)
        : base(gap) => Padding = 18;

    public float Radius { get; set; } = 16;
    public override Colour Colour { get; set; } = Palette.Inset.WithAlpha(.75f);

    protected override void Paint(Painter painter, Area area) => painter.Fill(area, Radius, Colour);
}

/// <summary>The wooden title of a card or dialog.</summary>
public class Plank : Row, ISurface
{
    public Plank(string title, float fontSize = 66)
        : base(0)
    {
        Padding = (fontSize * 1.3f, fontSize * .16f);
        Children.Add(Title = new Text(title, fontSize) { ShadowDepth = 4 });
    }

    public Text Title { get; }

    Colour ISurface.Ink => Face.Wood.Ink;
    Colour ISurface.NoteInk => Face.Wood.Ink;
    Colour ISurface.InkShadow => Face.Wood.Lip.WithAlpha(.9f);

    protected override void Paint(Painter painter, Area area)
    {
        painter.Plank(area, 24, largeShadow: true);
        painter.Nail(new(area.Left + 32, area.Center.Y));
        painter.Nail(new(area.Right - 32, area.Center.Y));
    }
}

/// <summary>Dims and blurs everything behind it and stops presses from reaching it.</summary>
public class Dimmer : Graphic
{
    public Dimmer(float opacity = .6f)
    {
        Colour = Palette.Night.WithAlpha(opacity);
        TakesPointer = true;
        At = Place.Fill(-20);
    }

    protected override void Paint(Painter painter, Area area)
    {
        painter.BlurBehind(MathF.Min(1, Colour.A * 2.5f));
        painter.Fill(area, 0, Colour);
    }
}
