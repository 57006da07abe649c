using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>Something the player can use with the pointer.</summary>
public abstract class Control : Row, IPressable, IHoverable
{
    /// <summary>Callbacks for every control that the pointer goes down on, and of every one that is used: for sounds.</summary>
    public static Action<Control>? Touched { get; set; }
    public static Action<Control>? Used { get; set; }

    static Control() => FreshStart.Add(static () => (Touched, Used) = (null, null));

    /// <summary>The opacity of what is written on things that cannot be used now.</summary>
    private protected const float Unusable = .45f;

    private protected Control(float gap)
        : base(gap) => TakesPointer = true;

    /// <summary>Whether the control can be used. Otherwise it is grey and does not react.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>
    /// Whether people press such controls one after the other and mean each press, also when the next has moved into the place of the last.
    /// </summary>
    public bool IsPressedInARow { get; set; }

    /// <summary>
    /// Whether a press cannot be taken back: it pays, gives something away, or closes what is told only once. Whoever was clicking when it
    /// came up must pause for longer first.
    /// </summary>
    public bool IsFinal { get; set; }

    /// <summary>Since when the player can see it, or has it under the hand without having gone for it.</summary>
    internal double SeenSince { get; set; } = double.NegativeInfinity;

    /// <summary>Whether it has come up so lately that a key may be meant for what was there before.</summary>
    public bool IsNew => PointerRouter.IsNew(this);

    public bool IsHovered { get; private set; }
    public bool IsPressed { get; private set; }

    /// <summary>How far the control's face has sunk; what stands on it moves along.</summary>
    internal virtual Vector2 ShiftOfChildren => default;

    protected virtual void OnPressChanged(PointerAction pointer) { }

    protected abstract void OnClick(PointerAction pointer);

    void IHoverable.HoverChanged(bool over) => IsHovered = over;

    void IPressable.PressChanged(bool held, PointerAction pointer)
    {
        IsPressed = held;
        if (held)
            Touched?.Invoke(this);
        OnPressChanged(pointer);
    }

    void IPressable.Clicked(PointerAction pointer)
    {
        Used?.Invoke(this);
        OnClick(pointer);
    }

    /// <summary>
    /// Lets a press under way go, and has the next one judged as if the control had only just come up, because it does something else from
    /// now on.
    /// </summary>
    public void ComeUpAnew()
    {
        PointerRouter.LetGo(this);
        PointerRouter.CameUp(this);
    }

    protected override void OnEnable() => PointerRouter.CameUp(this);

    protected override void OnDisable() => (IsHovered, IsPressed) = (false, false);
}
