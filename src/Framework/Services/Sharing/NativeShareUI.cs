using Vantor.Engine;

namespace Vantor.Sharing;

/// <summary>The device's way of passing something on to other people.</summary>
public interface ISharingUIInvoker
{
    /// <summary>Opens the device's dialog for sharing. Files take the place of the picture.</summary>
    void ShowShareUI(string body, string subject, string? imageURL, IReadOnlyList<string> filePaths);
}

public static class NativeShareUI
{
    static NativeShareUI() => FreshStart.Add(static () => Invoker = null);

    /// <summary>The device's dialog for sharing, which the program connects before the game begins.</summary>
    public static ISharingUIInvoker? Invoker { get; set; }

    public static void ShowShareUI(string body, string subject, string? imageURL, params IReadOnlyList<string> filePaths) =>
        Invoker?.ShowShareUI(body, subject, imageURL, filePaths);
}
