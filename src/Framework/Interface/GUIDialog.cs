using System.Collections;
using System.Numerics;
using ImGuiNET;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Util;

/// A plain window with a message, for the time before the game's own dialogs are there and for when they are missing.
/// The interface behind it does not react meanwhile.
public class GUIDialog : Component, ITakesEscape
{
    public enum Result { Yes, No, Cancel, Escape, Dismissed, Destroyed }

    public delegate void DialogDismissedCallback(Result result);

    static readonly List<int> UsedWindowIDs = [];
    DialogDismissedCallback? callback;
    int maxTextLength = -1, windowID;
    bool enteringText, dismissed;
    string inputText = "";

    static GUIDialog() => FreshStart.Add(UsedWindowIDs.Clear);

    public string Title { get; private init; } = "";
    public string Message { get; private init; } = "";
    public string OK { get; private init; } = "";

    /// Without it there is one button.
    public string? Cancel { get; private init; }

    /// What the player entered.
    public string InputText => inputText;

    public static GUIDialog ShowDialog(SceneObject parent, string? message, string? title, string? ok, string? cancel, DialogDismissedCallback? callback) =>
        parent.Add(new GUIDialog { Message = message ?? "", Title = title ?? "", OK = ok ?? "OK", Cancel = cancel, callback = callback });

    public static GUIDialog ShowAlert(SceneObject parent, string? message, string? title, string? dismiss, DialogDismissedCallback? callback) =>
        ShowDialog(parent, message, title, dismiss, null, callback);

    /// A `maxTextLength` below 0 is no limit.
    public static GUIDialog ShowTextPrompt(SceneObject parent, string? message, string? defaultText, int maxTextLength, string? title, string? ok, string? cancel, DialogDismissedCallback? callback) =>
        parent.Add(new GUIDialog
        {
            Message = message ?? "",
            Title = title ?? "",
            OK = ok ?? "OK",
            Cancel = cancel,
            callback = callback,
            inputText = defaultText ?? "",
            maxTextLength = maxTextLength,
            enteringText = true,
        });

    protected override void OnEnable()
    {
        if (windowID == 0)
            windowID = UsedWindowIDs is [.., var last] ? last + 1 : 1000;
        UsedWindowIDs.Add(windowID);
        PointerRouter.IsEnabled = false;
        DeveloperWindow.Drawing += Draw;
    }

    protected override void OnDisable()
    {
        DeveloperWindow.Drawing -= Draw;
        UsedWindowIDs.Remove(windowID);
        PointerRouter.IsEnabled = UsedWindowIDs.Count == 0;
    }

    void Draw()
    {
        var screen = new Vector2(Window.Width, Window.Height);
        ImGui.SetNextWindowPos(screen / 2, ImGuiCond.Appearing, new Vector2(.5f));
        ImGui.SetNextWindowSizeConstraints(new Vector2(screen.X / 5, 0), screen with { X = screen.X / 2 });
        ImGui.Begin($"{Title}###{windowID}", ImGuiWindowFlags.AlwaysAutoResize | ImGuiWindowFlags.NoCollapse | ImGuiWindowFlags.NoSavedSettings);
        ImGui.PushTextWrapPos(screen.X / 2 - 30);
        ImGui.TextUnformatted(Message);
        ImGui.PopTextWrapPos();
        if (enteringText)
            EnterText();
        AddButton(OK, Result.Yes);
        if (Cancel != null)
        {
            ImGui.SameLine();
            AddButton(Cancel, Result.No);
        }
        ImGui.End();
    }

    void EnterText()
    {
        const int longest = 4096, bytesPerCharacter = 4;
        var limit = maxTextLength < 0 ? longest : maxTextLength;
        if (ImGui.InputText("##text", ref inputText, (uint)(limit * bytesPerCharacter)))
            inputText = StringUtil.MaxSubstring(inputText, limit);
    }

    void AddButton(string label, Result result)
    {
        if (ImGui.Button(label))
            Dismiss(result);
        DeveloperWindow.Mark(label);
    }

    bool ITakesEscape.TakeEscape()
    {
        Dismiss(Result.Escape);
        return true;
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
        callback?.Invoke(result);
        Destroy();
    }
}
