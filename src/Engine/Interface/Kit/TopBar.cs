namespace Vantor.Engine.Interface;

/// <summary>The title of a screen at its top, with a way back beside it.</summary>
public class TopBar : Row
{
    public TopBar(string title = "", Action? back = null)
        : base(24)
    {
        At = Place.Top(36);
        Height = 80;
        if (back != null)
            Children.Add(new RoundButton(Shapes.Back, Face.Blue, back, radius: 40) { Name = "Back" });
        Children.Add(Title = new Heading(title, 60) { OutlineColour = Palette.Night, OutlineWidth = 12 });
    }

    public Text Title { get; }
}
