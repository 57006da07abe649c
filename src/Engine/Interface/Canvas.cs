using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>
/// The root of a tree of widgets, in front of the world. It is at least 1920 × 1080 units large in a window of any size and shape:
/// a wider or higher window shows more of it. Canvases of a higher `Order` lie in front. On an object that stands on
/// another canvas already it only lifts that object, with everything in it, to an order of its own.
/// </summary>
public sealed class Canvas : Widget
{
    static readonly List<Canvas> Sorted = [];

    public Canvas() { }

    public Canvas(string name, int order = 0) => (Name, Order) = (name, order);

    public int Order
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                Sort();
        }
    }

    /// <summary>Whether presses reach the canvas.</summary>
    public bool TakesInput { get; set; } = true;

    /// <summary>
    /// Whether the canvas takes input even while `PointerRouter.IsEnabled` is false, as a window that covers the whole game
    /// does.
    /// </summary>
    public bool IsAlwaysEnabled { get; init; }

    /// <summary>Running canvases, back to front.</summary>
    public static IReadOnlyList<Canvas> All => Sorted;

    /// <summary>Window pixels a unit.</summary>
    public static float PixelsPerUnit => MathF.Min(Window.Width / (float)Window.DesignWidth, Window.Height / (float)Window.DesignHeight);

    internal static bool AnyNeedsLayout { get; private set; }
    internal static int LayoutPass { get; private set; } = 1;

    /// <summary>The canvas that this one stands on.</summary>
    Canvas? Outer => Object.Parent?.BoxOrNull?.FindCanvas();

    internal Matrix3x2 ToScreen
    {
        get
        {
            if (Outer != null)
                return Object.Transform.InPlane * Object.Parent!.Box.ToScreen;
            var scale = PixelsPerUnit;
            return new Matrix3x2(scale, 0, 0, scale, Window.Width / 2f, Window.Height / 2f);
        }
    }

    /// <summary>The opacity and pointer state that it inherits from the groups around it.</summary>
    internal (float Opacity, bool TakesPointer) Surroundings
    {
        get
        {
            var (opacity, takesPointer) = (1f, true);
            for (var at = Object.Parent; at != null; at = at.Parent)
                if (at.Get<Group>() is { IsRunning: true } group)
                    (opacity, takesPointer) = (opacity * group.Opacity, takesPointer && group.TakesPointer);
            return (opacity, takesPointer);
        }
    }

    bool needsLayout = true;
    (int, int) laidOutFor;

    static Canvas() =>
        FreshStart.Add(static () =>
        {
            Sorted.Clear();
            AnyNeedsLayout = false;
        });

    internal override void Attach(SceneObject target)
    {
        base.Attach(target);
        target.Box.Canvas = this;
    }

    private protected override SceneObject MakeObject()
    {
        var made = base.MakeObject();
        made.Box.At = Place.Fill();
        return made;
    }

    protected override void OnEnable()
    {
        InterfaceLayer.Install();
        Sort();
        NeedsLayout();
    }

    protected override void OnDisable() => Sorted.Remove(this);

    void Sort()
    {
        Sorted.Remove(this);
        var at = Sorted.FindIndex(other => other.Order > Order);
        Sorted.Insert(at < 0 ? Sorted.Count : at, this);
    }

    internal void NeedsLayout()
    {
        needsLayout = true;
        AnyNeedsLayout = true;
        Outer?.NeedsLayout();
    }

    internal void FinishLayout()
    {
        if (!needsLayout)
            return;
        needsLayout = false;
        laidOutFor = (Window.Width, Window.Height);
        if (Outer is { } outer)
        {
            outer.FinishLayout();
            return;
        }
        LayoutPass++;
        Box.PlaceAt(Vector2.Zero, new Vector2(Window.Width, Window.Height) / PixelsPerUnit);
    }

    internal static void FinishAll()
    {
        for (var i = 0; i < Sorted.Count; i++)
        {
            var canvas = Sorted[i];
            if (canvas.laidOutFor != (Window.Width, Window.Height))
                canvas.needsLayout = true;
            canvas.FinishLayout();
        }
        AnyNeedsLayout = false;
    }
}
