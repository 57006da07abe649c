using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The game's dialogs: a card that comes forward while everything behind it grows dim. All of it runs on real time, since
/// several of them appear while the game stands still.
/// </summary>
public class Dialog : AbstractDialog, ITakesEscape
{
    const float AppearTime = .25f,
        CloseTime = .15f,
        SmallScale = .75f,
        BounceScale = 1.25f;

    /// <summary>The text of the message. `DialogCard` sets the parts of a dialog; those that a template lacks are null.</summary>
    public Text? MessageBox { get; set; }
    public Text? Title { get; set; }

    /// <summary>The plank behind the title; hidden without one.</summary>
    public SceneObject? TitleBack { get; set; }
    public Graphic? DarkLayer { get; set; }
    public SceneObject? DialogBox { get; set; }

    /// <summary>The buttons of the template. The first is copied for those that are added.</summary>
    public Button[] Buttons { get; set; } = [];

    public Toggle? HideForeverToggle { get; set; }

    public bool CanCloseWithEscape { get; set; } = true;

    public bool HideForever
    {
        get => HideForeverToggle?.IsOn ?? false;
        set => HideForeverToggle?.IsOn = value;
    }

    /// <summary>Whether the player can choose never to see this again.</summary>
    public bool HideForeverAvailable
    {
        get => HideForeverToggle?.Shown ?? false;
        set => HideForeverToggle?.Shown = value;
    }

    public override string Message
    {
        get => MessageBox?.Value ?? "";
        set
        {
            if (MessageBox == null)
                return;
            MessageBox.Value = value;
            MessageBox.FontSize = DialogCard.SizeOfMessage(value);
            MessageBox.Shown = value != "";
        }
    }

    public override string TitleText
    {
        get => Title?.Value ?? "";
        set
        {
            if (Title == null)
                return;
            Title.Value = value;
            TitleBack?.Active = value != "";
            if (DialogBox?.Get<Card>() is { } card)
                DialogCard.MakeRoomForTitle(card, value != "");
        }
    }

    /// <summary>Adds a button. Each stands to the left of those added earlier; the first is the main one.</summary>
    public override void AddButton(string title, Action action)
    {
        var row = Buttons[0].Object.Parent!;
        var isMain = !row.Children.Any(static button => button.Active);
        var button = Buttons[0].Object.Clone(row).Require<Button>();
        button.Face = isMain ? Buttons[0].Face : Face.Blue;
        button.Object.SiblingIndex = 0;
        button.Name = "Button";
        button.Label = title;
        button.Pressed += action;
        button.Shown = row.Active = true;
    }

    /// <summary>Makes the template of alerts and questions.</summary>
    public static Dialog MakeTemplate() => new Dialog().OnCard("Dialog").Require<Dialog>();

    /// <summary>Whether the dialog takes presses and Escape.</summary>
    protected bool TakesAnswers
    {
        get => BoxGroup?.Interactable ?? true;
        set => BoxGroup?.Interactable = value;
    }

    /// <summary>Hides the dialog until it begins to appear.</summary>
    protected override void OnCreate()
    {
        BoxGroup?.Opacity = 0;
        DarkLayer?.Opacity = 0;
        TakesAnswers = false;
    }

    protected override void AnimateIn()
    {
        var runner = this.GetActionRunner();
        runner.UnscaledTime = true;
        if (DisplayDelay > 0)
            runner.AddWait(DisplayDelay);
        var appear = new CompositeAction();
        if (DialogBox != null)
            appear.And(DisplayDialogBox());
        if (DarkLayer != null)
            appear.And(DisplayDarkLayer());
        runner.AddAction(appear);
        TakesAnswers = !Dismissed;
    }

    protected override void AnimateOutAndDestroy()
    {
        if (!Object.Exists())
            return;
        TakesAnswers = false;
        var runner = this.GetActionRunner();
        runner.UnscaledTime = true;
        runner.RemoveAllActions();
        var disappear = new CompositeAction();
        if (DialogBox != null)
            disappear.And(HideDialogBox());
        if (DarkLayer != null)
            disappear.And(HideDarkLayer());
        runner.AddAction(disappear + Object.Destroy);
    }

    Group? BoxGroup => DialogBox?.Get<Group>();

    protected virtual DurationAction DisplayDialogBox() =>
        Tween.Opacity(BoxGroup!, AppearTime, [0, 1]) & Tween.Scale(DialogBox!.Transform, AppearTime, [SmallScale, BounceScale, 1]);

    protected virtual DurationAction DisplayDarkLayer() => Tween.Opacity(DarkLayer!, AppearTime, [0, 1]);

    /// <summary>Hides the dialog, beginning from what is visible, so that one closed during its delay never shows at all.</summary>
    protected virtual DurationAction HideDialogBox() =>
        Tween.Opacity(BoxGroup!, AppearTime, [0, 0], BezierAction.OffsetType.FirstPointUnknown)
        & DialogBox!.Transform.ScaleTo(CloseTime, SmallScale).EaseIn();

    protected virtual DurationAction HideDarkLayer() =>
        Tween.Opacity(DarkLayer!, CloseTime, [0, 0], BezierAction.OffsetType.FirstPointUnknown);

    /// <summary>Closes the dialog. One that cannot be closed now still keeps the key from what lies behind it.</summary>
    bool ITakesEscape.TakeEscape()
    {
        if (Dismissed)
            return false;
        if (CanCloseWithEscape && TakesAnswers && Object.GetBelow<Control>(includeInactive: false) is not { IsNew: true })
            Dismiss(DialogResult.Escape);
        return true;
    }

    public static AbstractDialog? ShowAlert(
        SceneObject parent,
        string? message,
        string? title,
        string? yes,
        string? no,
        string? cancel,
        DialogDismissedCallback? callback,
        float displayDelay
    )
    {
        var dialog = AbstractDialog.ShowAlert(parent, message, title, yes, no, cancel, callback);
        dialog?.DisplayDelay = displayDelay;
        return dialog;
    }
}
