using Vantor.Engine;
using Vantor.Sharing;

namespace Halvik.Desktop;

/// <summary>Stands in for the share sheet and the social network's posts: the player pastes the text wherever their friends are.</summary>
sealed class ClipboardSharing : ISharingUIInvoker
{
    public static readonly StandIn StandIn = new(static _ =>
    {
        NativeShareUI.Invoker = new ClipboardSharing();
        FriendInvitation.Service = static (invitation, answered) =>
        {
            ShareController.ShareLink(invitation.Title, invitation.Message);
            answered?.Invoke([]);
        };
    });

    public void ShowShareUI(string body, string subject, string? imageURL, IReadOnlyList<string> filePaths)
    {
        Clipboard.Text = string.Join('\n', [subject, body, .. filePaths]);
        NotificationToast.Confirm("Copied. Paste it to a friend!", "The text is on the clipboard.");
    }
}
