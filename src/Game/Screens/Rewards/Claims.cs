using Vantor.Ui;

/// What follows a claim, wherever it was made.
public static class Claims
{
    public static void Store() => HalvikSaveManager.Instance?.SaveData(synchronize: false);

    /// Shows a level that a claim has reached, once its coins have landed and all messages are read.
    public static void ShowNewLevel(SaveGame saveGame)
    {
        if (LevelUpController.ShouldDisplay(saveGame))
            CurrencyFlights.WhenLanded(() =>
                MessageQueueManager.Instance.GameMessages.QueueMessage(
                    new InvisibleActionMessage(),
                    _ =>
                    {
                        if (saveGame == HalvikSaveManager.Instance?.CurrentSaveGame)
                            LevelUpController.DisplayIfNecessary(saveGame);
                    }
                )
            );
    }
}
