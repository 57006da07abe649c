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

    /// On a screen of 480 × 320, and more on larger ones.
    const float FontSize = 13;

    static readonly List<int> UsedWindowIDs = [];
    DialogDismissedCallback? callback;
    int maxTextLength = -1,
        windowID,
        drawnFrames;
    bool enteringText,
        dismissed;
    string inputText = "";

    static GUIDialog() => FreshStart.Add(UsedWindowIDs.Clear);

    public string Title { get; private init; } = "";
    public string Message { get; private init; } = "";

    /// The first answers Yes, the second No, the third Cancel.
    public string[] Buttons { get; private init; } = [];

    /// What the player entered.
    public string InputText => inputText;

    /// Without `cancel` there is one button.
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

    /// With up to three buttons.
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

    /// A `maxTextLength` below 0 is no limit.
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
        // Its size is known after a few frames; from then on the player may move it.
        var isNew = drawnFrames++ < 4;
        if (isNew)
            ImGui.SetNextWindowPos(screen / 2, ImGuiCond.Always, new Vector2(.5f));
        ImGui.SetNextWindowSizeConstraints(new Vector2(screen.X / 5, 0), screen with { X = screen.X / 2 });
        ImGui.Begin(
            $"{Title}###{windowID}",
            ImGuiWindowFlags.AlwaysAutoResize
                | ImGuiWindowFlags.NoCollapse
                | ImGuiWindowFlags.NoScrollbar
                | ImGuiWindowFlags.NoSavedSettings
        );
        ImGui.SetWindowFontScale(FontSize * MathF.Min(screen.X / 480, screen.Y / 320) / ImGui.GetFont().FontSize);
        ImGui.PushTextWrapPos(screen.X / 2 - 30);
        ImGui.TextUnformatted(Message);
        ImGui.PopTextWrapPos();
        if (enteringText)
            EnterText();
        for (var i = 0; i < Math.Min(Buttons.Length, MostButtons); i++)
        {
            if (i > 0)
                ImGui.SameLine();
            AddButton(Buttons[i], (Result)i);
        }
        // It can be dragged, but not away.
        if (!isNew)
            ImGui.SetWindowPos(Vector2.Max(default, Vector2.Min(ImGui.GetWindowPos(), screen - ImGui.GetWindowSize())));
        ImGui.End();
    }

    void EnterText()
    {
        const int longest = 4096,
            bytesPerCharacter = 4;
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
