namespace Vantor.Engine.Interface;

/// <summary>The title of a screen at its top.</summary>
public class TopBar : Row
{
    public TopBar(string title)
        : base(24)
    {
        At = Place.Top(36);
        Height = 80;
        Children.Add(Title = new Heading(title, 60) { OutlineColour = Palette.Night, OutlineWidth = 12 });
    }

    public Text Title { get; }
}
