/// <summary>
/// Hands registration of the looks straight on to `TextSigns.Register`.
/// </summary>
public static class LookFeature
{
    public static void Register() => TextSigns.Register();
}
