using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// The strip on which short messages run from right to left. A message is asked for when its label enters; labels are pooled.
/// </summary>
public sealed class Ticker : Widget
{
    readonly List<TickerMessageDisplayer> activeLabels = [];
    readonly Stack<TickerMessageDisplayer> inactiveLabels = [];

    /// <summary>The source of the messages; null until the first screen has set it.</summary>
    public MainTickerMessageSource? Messages { get; set; }

    /// <summary>The most labels that run at once, separators included.</summary>
    public int MaxLabels { get; init; } = 10;

    /// <summary>How fast the labels run, in units a second.</summary>
    public float Speed { get; init; } = 300;

    /// <summary>The gap after every label.</summary>
    public float Padding { get; init; } = 50;
    public char Separator { get; init; } = '•';

    /// <summary>The labels that run, from left to right.</summary>
    public IReadOnlyList<TickerMessageDisplayer> ActiveLabels => activeLabels;

    /// <summary>Takes the messages of a new scene; labels that are running keep their texts.</summary>
    public void NewScene(SceneController? owner) => Messages = new(owner);

    protected override void OnUpdate()
    {
        if (Messages != null)
            UpdateMessages(fill: activeLabels.Count + inactiveLabels.Count == 0);
    }

    /// <summary>Adds messages. `fill` puts labels over the whole strip; otherwise one message at most enters at its right edge.</summary>
    void UpdateMessages(bool fill)
    {
        for (var i = 0; i < activeLabels.Count; i++)
            activeLabels[i].Left -= Speed * Clock.DeltaTime;
        while (activeLabels is [{ Right: < 0 } gone, ..])
        {
            activeLabels.RemoveAt(0);
            gone.Shown = false;
            inactiveLabels.Push(gone);
        }
        var end = activeLabels is [.., var last] ? last.Right + Padding : 0;
        while (end < Width && activeLabels.Count < MaxLabels)
        {
            end = AddLabel(Messages!.NextMessage(), fill ? end : Width);
            end = AddLabel(null, end);
        }
    }

    /// <summary>Adds a label and returns where the next one may begin.</summary>
    float AddLabel(ITickerMessage? message, float left)
    {
        if (!inactiveLabels.TryPop(out var label))
            Children.Add(label = new TickerMessageDisplayer());
        activeLabels.Add(label);
        label.Show(message, Separator);
        label.Left = left;
        return label.Right + Padding;
    }
}

/// <summary>One label of the ticker: a message, or the separator between two. Links are gold and underlined.</summary>
public sealed class TickerMessageDisplayer : Text, IPressable, IHoverable, IReadable
{
    bool isLink,
        isHovered;

    string? IReadable.Reading => null;

    public TickerMessageDisplayer()
        : base("", 32, Font.Body) => (At, Wrap) = (Place.Left(), false);

    public ITickerMessage? Message { get; private set; }

    public float Left
    {
        get => Box.Position.X;
        set => Box.Position = new Vector2(value, 0);
    }
    public float Right => Left + PreferredWidth;

    public void Show(ITickerMessage? message, char separator)
    {
        (Message, Value, Shown) = (message, message?.Text ?? separator.ToString(), true);
        TakesPointer = isLink = message is { IsLink: true };
        Colour = isLink || message == null ? Palette.Amount : Palette.Cream;
    }

    protected override void Paint(Painter painter, Area area)
    {
        base.Paint(painter, area);
        if (isLink)
            painter.Fill(new Area(area.Left, area.Bottom, area.Width, 3), 1.5f, Colour.WithAlpha(isHovered ? 1 : .35f));
    }

    void IHoverable.HoverChanged(bool over) => isHovered = over;

    void IPressable.PressChanged(bool held, PointerAction pointer) { }

    void IPressable.Clicked(PointerAction pointer) => Message?.OnClicked();
}
