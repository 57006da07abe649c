using Vantor.Config.File;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Lists where the game looks for things that are loaded by a name, in this order.</summary>
public static class GameContent
{
    public static void Register()
    {
        PrefabLoader.AddAssetBundle(ScreenTemplates.Bundle);
        PrefabLoader.AddAssetBundle(new ModelBundle());
        PrefabLoader.AddAssetBundle(new SceneTableBundle("scenes"));
        BuiltInResources.Add(SoundLibrary.Find);
        // Drawn pictures have their folder in their name, which bundles would ignore.
        BuiltInResources.Add(GameTemplates.Get);
        ItemResourceLoader.Finder = PrefabLoader.LoadObject;
        AbstractDialog.InitializeWithDialogPrefab(Dialog.MakeTemplate());
    }
}
