/*
 * Checks that a SaveGame rebuilt from the entries of its stored record keeps its name and
 * tutorials, passes validation and writes the same data again.
 */
using Vantor.Saving;

namespace Halvik.Tests.Saving;

public class SaveGameTests : CleanTest
{
    [Fact]
    public void AGameReadFromItsBytesIsTheSameGame()
    {
        var game = SaveGame.CreateNew();
        game.GameData.Player.PlayerName = "Ann";
        game.Tutorials.MarkEarlyTutorialsViewed();
        var stored = new MainData(game, new Metadata(10700, 10700));
        // ToDictionary makes a new dictionary, so the second game is built from entries rather
        // than from the first record object.
        var loaded = new SaveGame(new MainData(stored.Entries.ToDictionary()));
        Assert.Equal("Ann", loaded.GameData.Player.PlayerName);
        Assert.True(loaded.Tutorials.HasSeenTutorial(Tutorial.ExplainFunds));
        Assert.False(loaded.Tutorials.HasSeenTutorial(Tutorial.RescueJigPattern));
        Assert.True(loaded.Validate());
        Assert.True(new MainData(loaded, new Metadata(10700, 10700)).DataIdenticalExceptMetadata(stored));
    }
}
