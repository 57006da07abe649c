using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>How a button sounds. One without this component sounds like all others.</summary>
public sealed class UIButtonAudioTrigger(UIButtonAudioTrigger.ButtonType type = UIButtonAudioTrigger.ButtonType.Normal) : Component
{
    public enum ButtonType
    {
        Silent,
        Normal,
        LakeIcon,
    }

    public ButtonType Type { get; set; } = type;

    /// <summary>Gives all buttons, tabs and switches their sounds; called once at the start.</summary>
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
