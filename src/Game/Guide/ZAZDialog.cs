using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The guide at the edge of the screen, with one line. She is there only once, so a new line takes the place of the last.
/// </summary>
public sealed partial class ZAZDialog : Dialog, ITakesEscape
{
    public const string Template = "ZAZDialog",
        AltTemplate = "ZAZAltDialog";
    public const ZAZFlags CharacterMask = ZAZFlags.CharacterFonz,
        FirstCharacter = ZAZFlags.CharacterWelcome;

    /// <summary>The flags that a new line must share with the last one to take its place without a motion.</summary>
    const ZAZFlags CornerAndModality = ZAZFlags.BottomRight | ZAZFlags.ExplicitNonModal;

    /// <summary>How many lines may follow one another, each when the last is put away.</summary>
    const int LongestChain = 3;

    static ZAZMessage? lastMessage;

    static ZAZDialog() => FreshStart.Add(static () => (ActiveZAZDialog, lastMessage) = (null, null));

    /// <summary>The dialog that was made last; it may be gone.</summary>
    public static ZAZDialog? ActiveZAZDialog { get; private set; }
    public static ZAZMessage? ActiveMessage => ActiveZAZDialog.Exists() ? lastMessage : null;
    public static ZAZDialog? Speaking => ActiveZAZDialog.OrNull() is { Dismissed: false } dialog ? dialog : null;

    public ZAZFlags Flags { get; private set; }

    public ZAZFlags Character
    {
        get => Flags & CharacterMask;
        set
        {
            var pose = value & CharacterMask;
            Flags = Flags & ~CharacterMask | pose;
            FaceIcon.SetFace((int)pose / (int)FirstCharacter - 1);
        }
    }

    bool HasDismissButton => Buttons[0].Shown;

    /// <summary>The pose of a name; the happy one when no pose has that name.</summary>
    public static ZAZFlags PoseFromString(string? name) =>
        Enum.IsDefined(typeof(ZAZFlags), "Character" + name) ? Enum.Parse<ZAZFlags>("Character" + name) : ZAZFlags.CharacterHappy;

    public static bool ImportantFlagsDiffer(ZAZFlags a, ZAZFlags b) => ((a ^ b) & ~CharacterMask) != 0;

    /// <summary>Makes the guide say a line. Without a message she stops saying the current one.</summary>
    public static ZAZDialog? MakeZAZSay(
        ZAZMessage? message,
        float displayDelay = 0,
        ZAZFlags flags = ZAZFlags.None,
        Action? onDismiss = null
    )
    {
        lastMessage = message;
        if (message == null)
            return MakeZAZSay(null, dismiss: false);
        flags |= message.Character;
        if ((flags & (ZAZFlags.ExplicitNonModal | ZAZFlags.ExplicitModal)) == 0)
            flags |= message.Dismiss ? ZAZFlags.ExplicitModal : ZAZFlags.ExplicitNonModal;
        flags |=
            (message.VariableWidth ? ZAZFlags.VariableWidth : 0)
            | (message.IconText ? ZAZFlags.IconText : 0)
            | (message.NoBackground ? ZAZFlags.NoBackground : 0);
        return MakeZAZSay(message.Message, message.Dismiss, displayDelay, flags, onDismiss);
    }

    public static ZAZDialog? MakeZAZSay(
        string? message,
        bool dismiss,
        float displayDelay = 0,
        ZAZFlags flags = ZAZFlags.None,
        Action? onDismiss = null
    )
    {
        if (string.IsNullOrEmpty(message))
        {
            Speaking?.Dismiss();
            return null;
        }
        // Somebody who is told that the line was put away may make her say something else.
        while (Speaking is { } other && (ImportantFlagsDiffer(other.Flags, flags) || other.HasDismissButton != dismiss))
            other.Dismiss();
        var dialog = Speaking ?? Replace(dismiss, displayDelay, flags);
        if (dialog == null)
            return null;
        if (dialog.Message != message)
            LogTold(message);
        (dialog.Message, dialog.Character) = (message, flags);
        if (onDismiss != null)
            dialog.Callback += (_, _) => onDismiss();
        return dialog;
    }

    static ZAZDialog? Replace(bool dismiss, float displayDelay, ZAZFlags flags)
    {
        if (ActiveZAZDialog.OrNull() is { } leaving && ((leaving.Flags ^ flags) & CornerAndModality) == 0)
        {
            leaving.Object.Destroy();
            flags |= ZAZFlags.SkipAnimateIn;
        }
        if (
            MessageQueueManager.Instance.DialogRoot is not { } root
            || PrefabLoader.LoadObject<SceneObject>(flags.HasFlag(ZAZFlags.BottomRight) ? AltTemplate : Template) is not { } template
        )
            return null;
        var dialog = template.Clone().Require<ZAZDialog>();
        (dialog.Flags, dialog.DisplayDelay) = (flags, displayDelay);
        dialog.Arrange(dismiss);
        root.Add(dialog.Object);
        return ActiveZAZDialog = dialog;
    }

    /// <summary>Puts away the guide's line, and those that would follow it.</summary>
    public static void Silence()
    {
        for (var i = 0; i < LongestChain; i++)
            MakeZAZSay(null);
    }

    /// <summary>Hides the guide while something lies over what she speaks of.</summary>
    public static void SetZAZHudden(bool hidden) => Speaking?.Object.Active = !hidden;

    /// <summary>Puts the line away. One without a button stays, and leaves the key to the game.</summary>
    bool ITakesEscape.TakeEscape()
    {
        if (Dismissed || !HasDismissButton)
            return false;
        Dismiss(DialogResult.Escape);
        return true;
    }
}
