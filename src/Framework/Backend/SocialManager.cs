using Vantor.Engine;

namespace Vantor.Orvane;

/// <summary>The backend client's place for social networks. It has nothing to keep.</summary>
public sealed class SocialManager
{
    static SocialManager() => FreshStart.Add(static () => Instance = null);

    public static SocialManager? Instance { get; private set; }

    public static void Initialize() => Instance = new();
}
