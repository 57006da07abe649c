/*
 * Registers LakeBundle's home and lets LakeBundle interpret bundle requests.
 */
using Vantor.Util;

namespace Halvik;

public static class WorldFeature
{
    public static void Register()
    {
        LakeBundle.RegisterHome();
        BundleRequest.Interpret = LakeBundle.Interpret;
    }
}
