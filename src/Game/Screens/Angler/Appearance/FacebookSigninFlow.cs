/// What follows the start of the game for somebody who has fished and has no name yet.
public sealed class FacebookSigninFlow(SaveGame saveGame)
{
    public void DisplayCharacterAppearanceEditor()
    {
        CharacterAppearanceDialog.Show(saveGame, redisplayPlayerCard: false, initial: true);
        saveGame.GameData.Player.UserFunnelFinished = true;
    }
}
