using Vantor.Engine;

namespace Vantor.Sharing;

/// The device's way of passing something on to other people.
public interface ISharingUIInvoker
{
    void ShowShareUI(string body, string subject, string? imageURL);
}

public static class NativeShareUI
{
    static NativeShareUI() => FreshStart.Add(static () => Invoker = null);

    /// The program connects it before the game begins.
    public static ISharingUIInvoker? Invoker { get; set; }

    public static void ShowShareUI(string body, string subject, string? imageURL) => Invoker?.ShowShareUI(body, subject, imageURL);
}
