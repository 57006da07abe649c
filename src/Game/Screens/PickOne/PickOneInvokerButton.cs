using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Something adrift on the globe that opens the day's prize, and counts down to the next day once a card has been picked.
/// </summary>
public sealed class PickOneInvokerButton : Button
{
    const float Side = 128;

    readonly Group group = new();
    readonly Picture picture,
        lockPicture = new(Icons.Lock, 32) { Colour = Palette.Cream };
    readonly Pill invitation =
            new("Daily prize", Icons.Gift, Palette.Amount, Palette.Ink) { At = Place.On(.5f, 0, 0, -18), TakesPointer = true },
        countdown = new("", Icons.Clock, Palette.Deep) { At = Place.On(.5f, 0, 0, -18), Shown = false };

    public PickOneInvokerButton(GlobeMapController owner, Sprite flotsam, Vector2 location, string fishID)
    {
        Owner = owner;
        Location = location;
        FishID = fishID;
        Name = "Flotsam";
        At = Place.Center();
        Size = new(Side);
        Shown = false;
        Pressed = OpenDialog;
        Components.Add(group);
        (invitation.Text.Font, invitation.Text.Wrap, countdown.Text.Wrap) = (Font.Heavy, false, false);
        countdown.Text.Components.Add(Timer);
        LockedIcon.Children.Add(lockPicture);
        Children.Add([picture = new Picture(flotsam) { At = Place.Fill() }, LockedIcon, invitation, countdown]);
    }

    public GlobeMapController Owner { get; }

    /// <summary>The button's longitude and latitude on the globe.</summary>
    public Vector2 Location { get; }

    /// <summary>The species on the backs of its cards.</summary>
    public string FishID { get; }
    public CountdownTimer Timer { get; } = new();
    public Inset LockedIcon { get; } =
        new()
        {
            At = Place.On(.9f, .8f),
            Colour = Palette.Deep,
            Radius = 24,
            Padding = 8,
        };

    protected override void OnEnable()
    {
        base.OnEnable();
        UpdateState();
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    /// <summary>Begins a new day when one is due; that may put another button in this one's place.</summary>
    public void UpdateState()
    {
        var save = Owner.SaveGame;
        var isAvailable = save.Schedule.UpdateDailySpinAvailable();
        Owner.SetupDailySpinButton();
        if (!Shown)
            return;
        Timer.OnCountdownFinished -= UpdateState;
        var next = save.Schedule.NextDailySpinAvailable;
        Interactable = isAvailable;
        Timer.ToDate = next;
        LockedIcon.Shown = countdown.Shown = !isAvailable || save.GameData.DailySpin!.TryCount > 0;
        // More cards can be had for a film.
        lockPicture.Sprite = isAvailable ? Icons.Video : Icons.Lock;
        invitation.Shown = !countdown.Shown;
        if (next != DateTime.MinValue)
            Timer.OnCountdownFinished += UpdateState;
    }

    public void OpenDialog()
    {
        PickOneDialog.Show(Owner.SaveGame, FishID);
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        NotificationCenter.DefaultCenter.AddObserver(DialogClosed, StaticDialog.HiddenNotification);
    }

    void DialogClosed(Notification note)
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        UpdateState();
    }

    /// <summary>Keeps the button at its place on the globe, where it rocks on the waves.</summary>
    protected override void OnLateUpdate()
    {
        var at = Owner.Globe.Project(Location);
        Box.Position = new(at.X, at.Y + 24);
        Scale = float.Lerp(.62f, 1, Maths.SmoothRamp(0, .7f, at.Z));
        group.Opacity = Maths.SmoothRamp(.12f, .22f, at.Z);
        group.TakesPointer = group.Opacity > .5f;
        picture.Tilt = 7 * MathF.Sin(Clock.UnscaledTime * 1.7f);
        picture.Box.Position = new(0, 4 * MathF.Sin(Clock.UnscaledTime * 2.3f));
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        if (invitation.Shown)
            painter.Shadow(area.Shrunk(4 - 5 * MathF.Sin(Clock.UnscaledTime * 3)), Side, 16, Palette.Amount.WithAlpha(.7f));
        if (glow > 0)
            painter.Ring(area.Shrunk(-8), Side, 5, Palette.Cream.Faded(glow));
    }
}
