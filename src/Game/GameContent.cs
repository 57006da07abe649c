using Vantor.Config.File;
using Vantor.Ui;
using Vantor.Util;

/// <summary>What the game can load by a name, in the order in which it is looked for.</summary>
public static class GameContent
{
    public static void Register()
    {
        PrefabLoader.AddAssetBundle(ScreenTemplates.Bundle);
        PrefabLoader.AddAssetBundle(new ModelBundle());
        PrefabLoader.AddAssetBundle(new SceneTableBundle("scenes"));
        BuiltInResources.Add(SoundLibrary.Find);
        // Drawn pictures have their folder in their name, which bundles do not look at.
        BuiltInResources.Add(GameTemplates.Get);
        ItemResourceLoader.Finder = PrefabLoader.LoadObject;
        AbstractDialog.InitializeWithDialogPrefab(Dialog.MakeTemplate());
    }
}
