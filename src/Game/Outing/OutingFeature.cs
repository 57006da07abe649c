/*
 * Registers the outing's scene and fills the two static delegates through which an outing is
 * requested and a place gets its controller.
 */
using Vantor.Engine;

namespace Halvik;

public static class OutingFeature
{
    public static void Register()
    {
        Scenes.Register(LakeController.SceneName, LakeController.Build);
        DownloadingSceneController.RequestOuting = LakeController.Request;
        LocationContent.MakeController = static place => new LocationContentController { Content = place };
    }
}
