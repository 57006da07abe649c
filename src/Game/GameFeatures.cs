/*
 * Sets up the shared sources first, then runs the Register method of each feature in the list.
 * GameContent adds the bundle of ScreenTemplates to those PrefabLoader searches, and a feature
 * such as GuideFeature puts its dialog templates into ScreenTemplates.
 */
namespace Halvik;

/// <summary>The features of the game, sorted by name. Each registers its own scenes, dialogs and script steps.</summary>
public static class GameFeatures
{
    public static void Register()
    {
        GameContent.Register();
        TextSigns.Register();

        AccountsFeature.Register();
        AdsFeature.Register();
        AnglerFeature.Register();
        AudioFeature.Register();
        CodesFeature.Register();
        ConflictFeature.Register();
        DialogsFeature.Register();
        DiaryFeature.Register();
        // Adds the left and right templates, one of which ZAZDialog loads by name and clones for a
        // new line.
        GuideFeature.Register();
        InboxFeature.Register();
        LevelUpFeature.Register();
        NoticesFeature.Register();
        OutingFeature.Register();
        PickOneFeature.Register();
        PlacesFeature.Register();
        RewardsFeature.Register();
        ScriptsFeature.Register();
        ShopFeature.Register();
        StartupFeature.Register();
        SupportFeature.Register();
        TournamentsFeature.Register();
        TrophiesFeature.Register();
        TutorialsFeature.Register();
        WorldFeature.Register();
    }
}
