/*
 * Carries a name, sender and data to handlers; one post hands the same mutable object to each, so
 * a later handler sees an earlier one's changes.
 */
namespace Vantor.Util;

/// <summary>Something that happened, told through a `NotificationCenter`.</summary>
public sealed class Notification(string name, object? sender = null, ObjectDictionary? userInfo = null)
{
    public string Name { get; set; } = name ?? throw new ArgumentNullException(nameof(name));
    public object? Sender { get; set; } = sender;
    public ObjectDictionary? UserInfo { get; set; } = userInfo;

    public override string ToString() => $"[Notification: Name={Name}, Sender={Sender}, UserInfo={UserInfo}]";
}
