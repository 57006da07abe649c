namespace Vantor.Util;

/// <summary>A message in the system's own look. Any thread may show one; the answer comes on the main thread.</summary>
public sealed class NativeDialog(string title, string message, string[] buttons)
{
    public NativeDialog()
        : this("", "", ["OK"]) { }

    public string Title { get; set; } = title;
    public string Message { get; set; } = message;
    public string[] Buttons { get; set; } = buttons;

    /// <summary>The button that was pressed; -1 when there is no answer, or none of them.</summary>
    public int ButtonIndex { get; private set; } = -1;

    public void Show(Action<NativeDialog>? callback) =>
        ThreadingUtil.Instance.RunOnEngineMainThread(() =>
        {
            var name = Zereze.Instance.RegisterOneShotCallback(answer =>
            {
                ButtonIndex = answer.Get("button", -1);
                callback?.Invoke(this);
            });
            NativeBridge.Required.ShowDialog(Title, Message, Buttons, name);
        });

    public static void Show(string title, string message, string[] buttons, Action<int>? callback) =>
        new NativeDialog(title, message, buttons).Show(dialog => callback?.Invoke(dialog.ButtonIndex));

    public static void Show(string title, string message, string button, Action? callback) =>
        Show(title, message, [button], _ => callback?.Invoke());
}
