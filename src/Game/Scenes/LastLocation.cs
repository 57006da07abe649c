namespace Halvik;

/// <summary>The place where the next start of the game begins.</summary>
public static class LastLocation
{
    extension(Prefs prefs)
    {
        /// <summary>Remembers the scene's `LastLocation`; without a controller nothing is remembered any more.</summary>
        public void SetLastLocation(SceneController? controller)
        {
            if (!prefs.SaveGame.Tutorials.HasSeenTutorial(Tutorial.ToFirstGame))
                controller = null;
            if ((controller == null ? (PreferencesData.SceneType.None, null) : controller.LastLocation) is var (type, id))
                (prefs.Data.LastLocationType, prefs.Data.LastLocation) = (type, id);
        }
    }
}
