/*
 * Asks the player which of two diverging games to keep, and carries out the choice. Present starts
 * the Ask coroutine, which loads the scene with both games and the conflict's key, and loads it
 * again if it is left while a choice is still awaited. Build creates the controller with its two
 * cards, LoadScene fills them from the request, and a card's button leads to ResolveConflict. The
 * save manager's result then decides between the main menu, another try and quitting.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Lets the player choose between two versions of their game, when it went on here and on another device. What was bought for
/// money in either stays.
/// </summary>
public sealed class ConflictSceneController : SceneController
{
    public const string SceneName = "ConflictScene";
    public const string LoadedNotification = "conflictSceneLoaded";
    /// <summary>
    /// Settings stores the request under these keys and LoadScene reads it back with them, so both
    /// must keep to the same ones.
    /// </summary>
    public const string LocalDataKey = "local",
        RemoteDataKey = "remote",
        ResolutionKeyKey = "resolution";

    /// <summary>
    /// The handle of the Ask coroutine that was started last. It is static because the question
    /// outlives any one controller: the scene may be loaded several times for it.
    /// </summary>
    static object? question;

    readonly Sentence explanation = new("", 36) { At = Place.Top(142), Width = 1400 };

    readonly ConflictDataSetDisplayer localData = new("On this computer", Icons.Home),
        remoteData = new("In your account", Icons.CloudSave);

    public string ResolutionKey { get; private set; } = "";

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.None;

    public static ObjectDictionary Settings(MainData local, MainData remote, string resolutionKey) =>
        new()
        {
            [LocalDataKey] = local,
            [RemoteDataKey] = remote,
            [ResolutionKeyKey] = resolutionKey,
        };

    public static void Present(SaveConflict conflict)
    {
        // Cancels the earlier question first, so that two coroutines do not compete to load the
        // scene with different conflicts.
        ThreadingUtil.Instance.CancelRunLater(question);
        question = ThreadingUtil.Instance.RunLater(Ask(conflict));
    }

    /// <summary>
    /// Asks the player. Nothing is saved before the answer, so another scene that was loading is replaced by the question.
    /// </summary>
    static IEnumerator Ask(SaveConflict conflict)
    {
        // The question is put at least once, and again for as long as the save manager awaits a
        // choice. Without a save manager the pattern does not match and the loop ends.
        do
        {
            var load = SceneLoadHelper.Load(
                new SceneRequest(SceneName, LoadedNotification, Settings(conflict.Local, conflict.Remote, conflict.Key))
            );
            yield return load;
            // Waits while this scene is the sole one loaded. Another scene in its place or beside
            // it ends the wait, and the loop's condition then decides whether to ask again.
            while (load.Error == null && Scenes.Loaded is [{ Name: SceneName }])
                yield return null;
            // A failed load ends the coroutine; going round again could repeat the failure without
            // pause while the choice is still awaited.
            if (load.Error != null)
                yield break;
        } while (HalvikSaveManager.Instance is { Conflicts.AwaitsChoice: true });
    }

    public static void Build(Scene scene)
    {
        var controller = new ConflictSceneController();
        // The cards exist by now with an empty handler. Their buttons look up Chosen when pressed,
        // so assigning it this late is enough.
        controller.localData.Chosen = () => controller.ResolveConflict(useRemoteData: false);
        controller.remoteData.Chosen = () => controller.ResolveConflict(useRemoteData: true);
        scene.Add(
            new Canvas(SceneName)
            {
                Children =
                {
                    new Backdrop(),
                    new TopBar("Which game is yours?"),
                    controller.explanation,
                    new Row(60)
                    {
                        At = Place.Center(up: -130),
                        Align = Align.Stretch,
                        Children = { controller.localData, controller.remoteData },
                    },
                },
            }
        );
        scene.Add(new SceneObject("Controller", controller));
    }

    /// <summary>
    /// An empty ResolutionKey means that no request with a key has been loaded. The "is var only"
    /// test holds for every value and merely names the new MainData, which then appears on both
    /// cards.
    /// </summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        // When the scene is opened on its own, there is only one game to choose from.
        if (ResolutionKey == "" && new MainData(SaveGame, SaveRecords.NewMetadata()) is var only)
            LoadScene(SaveGame, Settings(only, only, ""));
    }

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        // A missing key becomes an empty string, the value that OnCreate tests for.
        ResolutionKey = userInfo.GetStringValue(ResolutionKeyKey, null) ?? "";
        // Both games must be in userInfo, because TellWhy reads their records straight away.
        var (local, remote) = (userInfo.Get<MainData>(LocalDataKey)!, userInfo.Get<MainData>(RemoteDataKey)!);
        explanation.Value =
            $"{TellWhy(local, remote)}<br>Keep one for all your computers; the other goes to \"Old games\", in the settings.<br>What came from the store stays yours either way.<br>What you bought with silver or pearls stays with its game.";
        localData.DisplaySaveGame(local);
        remoteData.DisplaySaveGame(remote);
    }

    /// <summary>
    /// The first sentence needs both the same SaveID and different saving devices. Games with
    /// different SaveIDs get the second one, and so do two states of one game saved by the same
    /// device.
    /// </summary>
    static string TellWhy(MainData local, MainData remote) =>
        local.Game.Record.SaveID == remote.Game.Record.SaveID
        && local.Metadata.Record.SavingDeviceID != remote.Metadata.Record.SavingDeviceID
            ? "You played on two computers."
            : "This computer has one game, and your account has another.";

    /// <summary>
    /// Hands the choice and the key of the conflict to the save manager and waits for its result.
    /// Success leaves for the main menu, Conflict keeps the scene open for another choice, and
    /// other results end in GiveUp.
    /// </summary>
    public void ResolveConflict(bool useRemoteData)
    {
        var waiting = WaitDialog.During("Please wait...", "Resolving Conflict", queue: MessageQueueManager.Instance.SystemMessages);
        HalvikSaveManager.Instance!.Conflicts.Resolve(
            useRemoteData,
            ResolutionKey,
            manualResolution: true,
            result =>
            {
                // The wait ends before the result is looked at, since the messages that may follow
                // go to the same queue.
                waiting.Dispose();
                if (result == AbstractSaveManager.SyncResult.Success)
                    SceneLoadHelper.Load(MainMenuController.Request());
                // The sync asks anew, with the game that went on at another computer while the question stood here.
                else if (result == AbstractSaveManager.SyncResult.Conflict)
                    MessageQueueManager.Instance.SystemMessages.QueueAlert(
                        "One of the games has just changed. Please choose again.",
                        "Not yet"
                    );
                else
                    GiveUp(result);
            }
        );
    }

    /// <summary>Leaves both games as they were; the next start asks again.</summary>
    static void GiveUp(AbstractSaveManager.SyncResult result)
    {
        // Failed has a wording of its own and other results share the general one. Success and
        // Conflict do not arrive here, as ResolveConflict deals with them first.
        var reason = result switch
        {
            AbstractSaveManager.SyncResult.Failed => "There was an error communicating with the cloud.",
            _ => "There was an error while trying to resolve the conflict.",
        };
        var message = new DialogMessage($"{reason} Try synchronizing again by restarting the application.", "", "Quit");
        // Escape is turned off, and the callback below ignores which answer came, so answering the
        // message quits the game.
        message.OnCreate += static dialog => (dialog as Dialog)?.CanCloseWithEscape = false;
        MessageQueueManager.Instance.SystemMessages.QueueMessage(message, static _ => App.Quit());
    }
}

/// <summary>The card of one of the two games, with the facts by which players tell them apart.</summary>
public sealed class ConflictDataSetDisplayer : Card
{
    readonly Text player =
            new("", 40)
            {
                Width = 456,
                Align = TextAlign.Left,
                Wrap = false,
                ShrinkToFit = true,
            },
        savedDate = new Note("", 32),
        level = new("", 60),
        currency = new("", 44);

    /// <summary>
    /// Builds the card with empty texts, which DisplaySaveGame fills in later. The title also names
    /// the button, which tells the two cards' buttons apart.
    /// </summary>
    public ConflictDataSetDisplayer(string title, Sprite icon)
        : base(title, gap: 20)
    {
        Width = 640;
        Plank!.Title.FontSize = 52;
        Children.Add(
            new Row(20)
            {
                new Picture(icon, 64) { Colour = Palette.Blue },
                new Column(0) { Align = Align.Start, Children = { player, savedDate } },
            }
        );
        Children.Add(
            new Inset
            {
                Colour = Palette.PaperCell.WithAlpha(.75f),
                Width = 540,
                Padding = 24,
                Children = { level, currency },
            }
        );
        // The lambda reads Chosen at the moment of the press. Passing Chosen itself would keep the
        // empty default, because Build assigns the real handler after construction.
        Children.Add(
            new Button("Keep this one", Face.Blue, Icons.Check, () => Chosen())
            {
                Name = title,
                Size = new(540, 96),
                IsFinal = true,
            }
        );
    }

    /// <summary>
    /// Starts as an action that does nothing, so the button can be pressed before a handler is
    /// assigned.
    /// </summary>
    public Action Chosen { get; set; } = static () => { };

    public void DisplaySaveGame(MainData data)
    {
        // Both cards take their texts from the same kind of summary, so the player compares like
        // with like. Calling this again replaces the four texts.
        var summary = SaveSummary.Of(data);
        savedDate.Value = summary.SavedDate;
        player.Value = Text.AsWritten(summary.Player);
        level.Value = $"Level {summary.Level}";
        currency.Value = summary.Currency;
    }
}
