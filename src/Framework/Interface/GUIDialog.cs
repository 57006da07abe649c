using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Util;

/// <summary>
/// A plain window with a message, for the time before the game's own dialogs are there and for when they are missing.
/// The interface behind it does not react meanwhile.
/// </summary>
public class GUIDialog : Component
{
    public enum Result
    {
        Yes,
        No,
        Cancel,
        Escape,
        Dismissed,
        Destroyed,
    }

    public delegate void DialogDismissedCallback(Result result);

    const int MostButtons = 3;

    DialogDismissedCallback? callback;
    DeveloperWindow? window;
    int maxTextLength = -1;
    bool enteringText,
        dismissed;
    string inputText = "";

    public string Title { get; private init; } = "";
    public string Message { get; private init; } = "";

    /// <summary>The captions of the buttons. The first answers Yes, the second No, the third Cancel.</summary>
    public string[] Buttons { get; private init; } = [];

    /// <summary>What the player entered.</summary>
    public string InputText => inputText;

    /// <summary>Shows a message. Without `cancel` there is one button.</summary>
    public static GUIDialog ShowDialog(
        SceneObject parent,
        string? message,
        string? title,
        string? ok,
        string? cancel,
        DialogDismissedCallback? callback
    ) => ShowChoice(parent, message, title, LabelsOf(ok, cancel), callback);

    public static GUIDialog ShowAlert(
        SceneObject parent,
        string? message,
        string? title,
        string? dismiss,
        DialogDismissedCallback? callback
    ) => ShowDialog(parent, message, title, dismiss, null, callback);

    /// <summary>Shows a question with up to three buttons.</summary>
    public static GUIDialog ShowChoice(
        SceneObject parent,
        string? message,
        string? title,
        string[] buttons,
        DialogDismissedCallback? callback
    ) =>
        parent.Add(
            new GUIDialog
            {
                Message = message ?? "",
                Title = title ?? "",
                Buttons = buttons,
                callback = callback,
            }
        );

    static string[] LabelsOf(string? ok, string? cancel) => cancel == null ? [ok ?? "OK"] : [ok ?? "OK", cancel];

    /// <summary>Asks for a text. A `maxTextLength` below 0 is no limit.</summary>
    public static GUIDialog ShowTextPrompt(
        SceneObject parent,
        string? message,
        string? defaultText,
        int maxTextLength,
        string? title,
        string? ok,
        string? cancel,
        DialogDismissedCallback? callback
    ) =>
        parent.Add(
            new GUIDialog
            {
                Message = message ?? "",
                Title = title ?? "",
                Buttons = LabelsOf(ok, cancel),
                callback = callback,
                inputText = defaultText ?? "",
                maxTextLength = maxTextLength,
                enteringText = true,
            }
        );

    protected override void OnEnable()
    {
        window = DeveloperWindow.Open(new Form(Describe), isDialog: true);
        (window.Title, window.EscapePressed) = (Title, () => Dismiss(Result.Escape));
        foreach (var (index, label) in Buttons.Take(MostButtons).Index())
            window.AddButton(label, () => Dismiss((Result)index), index == 0 ? Face.Orange : Face.Blue);
    }

    protected override void OnDisable() => window.OrNull()?.Close();

    void Describe(Form form)
    {
        form.Text(Message);
        if (enteringText && form.Field("", ref inputText, Math.Max(0, maxTextLength)) && maxTextLength == 0)
            inputText = "";
    }

    protected override void OnDestroy() => Dismiss(Result.Destroyed);

    void Dismiss(Result result)
    {
        if (dismissed)
            return;
        dismissed = true;
        if (result == Result.Destroyed)
            callback?.Invoke(result);
        else
            StartRoutine(AnswerAtFrameEnd(result));
    }

    IEnumerator AnswerAtFrameEnd(Result result)
    {
        yield return Wait.EndOfFrame;
        // Destroyed before the callback, which may throw.
        Destroy();
        callback?.Invoke(result);
    }
}
