using Vantor.Engine;

namespace Vantor.Sharing;

/// The device's way of passing something on to other people.
public interface ISharingUIInvoker
{
    /// Files take the place of the picture.
    void ShowShareUI(string body, string subject, string? imageURL, IReadOnlyList<string> filePaths);
}

public static class NativeShareUI
{
    static NativeShareUI() => FreshStart.Add(static () => Invoker = null);

    /// The program connects it before the game begins.
    public static ISharingUIInvoker? Invoker { get; set; }

    public static void ShowShareUI(string body, string subject, string? imageURL, params IReadOnlyList<string> filePaths) =>
        Invoker?.ShowShareUI(body, subject, imageURL, filePaths);
}
