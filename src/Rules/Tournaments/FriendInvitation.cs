using Vantor.Engine;

namespace Halvik;

/// <summary>
/// A request to friends, through a sign-in service that offers such a thing. Without one the screens have no button for it.
/// </summary>
public sealed record FriendInvitation(string Title, string Message, string Data, int MostRecipients)
{
    static FriendInvitation() => FreshStart.Add(static () => Service = null);

    /// <summary>Sends the request. The callback gets the ids of those who were invited, which are none when the player cancelled.</summary>
    public static Action<FriendInvitation, Action<string[]>?>? Service { get; set; }
}
