/// <summary>
/// Hands registration on to `UIButtonAudioTrigger`, the single step done here.
/// </summary>
public static class AudioFeature
{
    public static void Register() => UIButtonAudioTrigger.Register();
}
