using Vantor.Engine;
using Vantor.Engine.Interface;

/// How a button sounds. One without this component sounds like all others.
public sealed class UIButtonAudioTrigger(UIButtonAudioTrigger.ButtonType type = UIButtonAudioTrigger.ButtonType.Normal) : Component
{
    public enum ButtonType
    {
        Silent,
        Normal,
        LakeIcon,
    }

    public ButtonType Type { get; set; } = type;

    /// From now on all buttons, tabs and switches are heard.
    public static void Register()
    {
        Control.Touched = static control => Play(control, SoundEffect.UIButtonDown);
        Control.Used = static control => Play(control, SoundEffect.UIButtonUp);
    }

    static void Play(Control control, SoundEffect effect)
    {
        if (control is Button or Toggle && control.Get<UIButtonAudioTrigger>()?.Type != ButtonType.Silent)
            SoundManager.PlaySound(effect);
    }
}
