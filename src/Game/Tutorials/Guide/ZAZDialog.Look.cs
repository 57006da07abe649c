using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Ui;

/// With a line that waits to be put away she leans in, large, her bubble beside her. While the player acts she keeps to her
/// corner: the middle third of the screen, with lure, reel and finger, stays free in a window of any shape.
public sealed partial class ZAZDialog
{
    public const string DismissLabel = "Next";
    const float AppearMoveTextOffset = 100,
        AppearMoveFaceOffset = 400,
        MoveTime = .25f;
    const float LargeFace = 620,
        SmallFace = 430,
        BubbleWidth = 596;

    public bool RightAnchored { get; private init; }
    public Graphic NonModalDarkLayer { get; private init; } = null!;
    public ZAZFace FaceIcon { get; private init; } = null!;
    Bubble Speech { get; init; } = null!;

    /// In her own size, however long it is.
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
            Speech = new Bubble("Zaz") { SpeakerIsRight = rightAnchored, Components = { new Group() } },
        };
        dialog.Buttons = [new Button(DismissLabel, Face.Orange, pressed: dialog.Dismiss) { Size = new(190, 92) }];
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
        Buttons[0].Shown = Speech.TakesPointer = hasButton;
        FaceIcon.LikedHeight = hasButton ? LargeFace : SmallFace;
        FaceIcon.At = InCorner(-30, -24);
        // At the right the lower edge is mostly free, and the water that one aims at is not.
        Speech.SpeakerIsBelow = !hasButton && (!RightAnchored || Flags.HasFlag(ZAZFlags.SpeaksAbove));
        Speech.At =
            Speech.SpeakerIsBelow ? InCorner(22, SmallFace + 44)
            : hasButton ? InCorner(LargeFace + 20, 40)
            : InCorner(SmallFace + 30, 30);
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
        // The lesson goes on at once: the next press belongs to the game.
        DarkLayer!.TakesPointer = Speech.TakesPointer = false;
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

    /// Sets her off from the scene without blurring what she speaks of.
    sealed class Shade : Graphic
    {
        readonly bool atRight;

        public Shade(float opacity, bool atRight) => (Colour, At, this.atRight) = (Palette.Night.WithAlpha(opacity), Place.Fill(), atRight);

        /// Share of the shade that lies on the whole screen.
        public float Veil { get; init; }

        protected override void Paint(Painter painter, Area area)
        {
            painter.Fill(area.Shrunk(-20), 0, Colour.WithAlpha(Colour.A * Veil));
            painter.Shadow(Area.Around(new(atRight ? area.Right : area.Left, area.Bottom), new Vector2(900, 760)), 380, 130, Colour);
        }
    }
}

/// The guide in one of her poses.
public sealed class ZAZFace : Picture
{
    public required Sprite[] Faces { get; init; }
    public int FaceIndex { get; private set; }

    /// A pose that she does not have is the first.
    public void SetFace(int index)
    {
        FaceIndex = index >= 0 && index < Faces.Length ? index : 0;
        Sprite = Faces[FaceIndex];
    }
}
