using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The guide's look. With a line that waits for "Next" she leans in, large, her bubble beside her. While the player acts she keeps to her
/// corner: the middle third of the screen, with lure, reel and finger, stays free in a window of any shape.
/// </summary>
public sealed partial class ZAZDialog
{
    public const string DismissLabel = "Next";
    const float AppearMoveTextOffset = 100,
        AppearMoveFaceOffset = 400,
        MoveTime = .25f;
    const float LargeFace = 620,
        SmallFace = 430,
        FaceBesideCatch = 290,
        BubbleWidth = 596;

    public bool RightAnchored { get; private init; }
    public Graphic NonModalDarkLayer { get; private init; } = null!;
    public ZAZFace FaceIcon { get; private init; } = null!;
    Bubble Speech { get; init; } = null!;

    /// <summary>The line, which has the same font size however long it is, unlike that of other dialogs.</summary>
    public override string Message
    {
        get => MessageBox!.Value;
        set => MessageBox!.Value = value;
    }

    public static SceneObject Build(bool rightAnchored)
    {
        var dialog = new ZAZDialog
        {
            RightAnchored = rightAnchored,
            MessageBox = new Text("") { Name = "Message", Align = TextAlign.Left },
            DarkLayer = new Shade(.5f, rightAnchored) { TakesPointer = true, Veil = .3f },
            NonModalDarkLayer = new Shade(.35f, rightAnchored),
            FaceIcon = new ZAZFace { Faces = GuidePoses.All, Mirrored = rightAnchored },
            Speech = new Bubble("Zaz")
            {
                SpeakerIsRight = rightAnchored,
                TakesPointer = false,
                Components = { new Group() },
            },
        };
        dialog.Buttons =
        [
            new Button(DismissLabel, Face.Orange, pressed: dialog.Dismiss)
            {
                Size = new(190, 92),
                IsFinal = true,
                IsPressedInARow = true,
            },
        ];
        dialog.Speech.Add(new Row(44) { dialog.MessageBox, dialog.Buttons[0] });
        dialog.DialogBox = dialog.Speech;
        var root = new SceneObject(rightAnchored ? AltTemplate : Template, dialog)
        {
            dialog.DarkLayer.Object,
            dialog.NonModalDarkLayer.Object,
            dialog.FaceIcon.Object,
            dialog.Speech.Object,
        };
        root.Box.At = Place.Fill();
        dialog.Arrange(hasButton: true);
        return root;
    }

    void Arrange(bool hasButton)
    {
        Buttons[0].Shown = hasButton;
        var smallFace = Flags.HasFlag(ZAZFlags.SpeaksAbove) ? FaceBesideCatch : SmallFace;
        FaceIcon.LikedHeight = hasButton ? LargeFace : smallFace;
        FaceIcon.At = InCorner(-30, -24);
        // At the right the bubble is beside her, where the lower edge is mostly free; above her it would cover the water that one aims at.
        Speech.SpeakerIsBelow = !hasButton && (!RightAnchored || Flags.HasFlag(ZAZFlags.SpeaksAbove));
        Speech.At =
            Speech.SpeakerIsBelow ? InCorner(22, smallFace + 36)
            : hasButton ? InCorner(LargeFace + 20, 40)
            : InCorner(smallFace + 30, 30);
        Speech.TailAt = Speech.SpeakerIsBelow ? .5f : .6f;
        Speech.Padding = hasButton ? new Edges(48, 50, 36, 36) : new Edges(30, 44, 30, 28);
        Speech.Width = hasButton || Flags.HasFlag(ZAZFlags.VariableWidth) ? float.NaN : BubbleWidth;
        MessageBox!.FontSize = hasButton ? 42 : 37;

        Place InCorner(float x, float y) => RightAnchored ? Place.BottomRight(x, y) : Place.BottomLeft(x, y);
    }

    protected override void OnCreate()
    {
        if (Flags.HasFlag(ZAZFlags.ExplicitNonModal) && !Flags.HasFlag(ZAZFlags.ExplicitModal))
        {
            DarkLayer!.Shown = false;
            DarkLayer = NonModalDarkLayer;
        }
        else
        {
            NonModalDarkLayer.Shown = false;
        }
        if (Flags.HasFlag(ZAZFlags.NoBackground))
            DarkLayer!.Colour = Colour.Clear;
        if (Flags.HasFlag(ZAZFlags.SkipAnimateIn))
            return;
        base.OnCreate();
        FaceIcon.Opacity = 0;
    }

    protected override void AnimateIn()
    {
        if (!Flags.HasFlag(ZAZFlags.SkipAnimateIn) && !Dismissed)
            base.AnimateIn();
    }

    protected override void AnimateOutAndDestroy()
    {
        // The lesson goes on at once, so the next press belongs to the game.
        DarkLayer!.TakesPointer = false;
        if (Object.Active)
            base.AnimateOutAndDestroy();
        else
            Object.Destroy();
    }

    Vector2 FaceOffStage => new(RightAnchored ? AppearMoveFaceOffset : -AppearMoveFaceOffset, 0);

    protected override DurationAction DisplayDialogBox()
    {
        var (speech, face) = (Speech.Box.Position, FaceIcon.Box.Position);
        return (
            Tween.Opacity(Speech.Get<Group>()!, MoveTime, [0, 1])
            & Tween.Position(Speech.Box, MoveTime, [speech - new Vector2(0, AppearMoveTextOffset), speech])
            & Tween.Opacity(FaceIcon, MoveTime, [0, 1, 1])
            & Tween.Position(FaceIcon.Box, MoveTime, [face + FaceOffStage, face])
        ).EaseOut();
    }

    protected override DurationAction HideDialogBox() =>
        (
            Tween.Opacity(Speech.Get<Group>()!, MoveTime, [0, 0], BezierAction.OffsetType.FirstPointUnknown)
            & Speech.Box.MoveBy(MoveTime, new(0, -AppearMoveTextOffset))
            & Tween.Opacity(FaceIcon, MoveTime, [0, 0], BezierAction.OffsetType.FirstPointUnknown)
            & FaceIcon.Box.MoveBy(MoveTime, FaceOffStage)
        ).EaseIn();

    /// <summary>A shade that sets the guide off from the scene without hiding what she speaks of.</summary>
    sealed class Shade : Graphic
    {
        readonly bool atRight;

        public Shade(float opacity, bool atRight) => (Colour, At, this.atRight) = (Palette.Night.WithAlpha(opacity), Place.Fill(), atRight);

        /// <summary>The share of the shade that lies on the whole screen, and not only behind the guide.</summary>
        public float Veil { get; init; }

        protected override void Paint(Painter painter, Area area)
        {
            painter.Fill(area.Shrunk(-20), 0, Colour.WithAlpha(Colour.A * Veil));
            painter.Shadow(Area.Around(new(atRight ? area.Right : area.Left, area.Bottom), new Vector2(900, 760)), 380, 130, Colour);
        }
    }
}

/// <summary>The guide in one of her poses.</summary>
public sealed class ZAZFace : Picture
{
    public required Sprite[] Faces { get; init; }
    public int FaceIndex { get; private set; }

    /// <summary>Shows a pose. For one that she does not have it is the first.</summary>
    public void SetFace(int index)
    {
        FaceIndex = index >= 0 && index < Faces.Length ? index : 0;
        Sprite = Faces[FaceIndex];
    }
}
