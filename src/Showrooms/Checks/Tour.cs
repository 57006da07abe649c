using System.Collections;
using System.Globalization;
using System.Text;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Script steps that look at everything that is registered:
/// <code>
/// tour screens|showrooms|places [PICTURE-FOLDER] · rich-save · sample-rewards · player LEVEL SILVER · skip-to DATE · compile-shaders
/// expect-shown FILE SCREEN … (the tours before it have shown what the list in tests/shown tells of these screens, or of all)
/// catch-giants SCALE · expect-saved (whoever is switched off now has lost nothing)
/// replace-game (the stored game takes the place of the one that is played, as after a sync)
/// </code>
/// A tour opens each scene and dialog alone, draws it at 16 : 9, 4 : 3 and 21 : 9, and then turns to its other tabs. It fails on a text
/// that runs out of its box, on a place for a text, picture or model that has none, and like every script on an error in the log.
/// </summary>
public static class Tour
{
    const string EmptyScene = "Nothing";

    /// <summary>Frames until what slides or fades in has come to rest.</summary>
    const int SettlingFrames = 75;
    const int Luck = 7;
    const int SpareGear = 10;
    const int GiantsOfAKind = 5;

    static readonly (string Name, int Width, int Height)[] Windows = [("wide", 960, 540), ("narrow", 720, 540), ("ultrawide", 1260, 540)];

    static readonly ShownList Shown = new();

    /// <summary>`gameScenes` are those that the game itself has; all others are showrooms.</summary>
    public static void Register(string[] gameScenes)
    {
        Script.AddStep(
            "tour",
            (script, arguments) => Visit(script, Choose(arguments.FirstOrDefault(), gameScenes), arguments.ElementAtOrDefault(1))
        );
        Script.AddInstantStep("expect-shown", static (script, arguments) => Shown.Compare(script, arguments[0], arguments[1..]));
        Script.AddStep("reach", Wayfinder.Step);
        Script.AddInstantStep(
            "rich-save",
            static (_, _) =>
            {
                RepeatLuck();
                RichSave.Fill(HalvikSaveManager.Instance!.CurrentSaveGame);
            }
        );
        Script.AddInstantStep("sample-rewards", static (_, _) => SampleRewards.Fill(HalvikSaveManager.Instance!.CurrentSaveGame));
        Script.AddInstantStep("player", MakePlayer);
        Script.AddInstantStep("skip-to", SkipTime);
        Script.AddInstantStep("catch-giants", CatchGiants);
        Script.AddInstantStep("expect-saved", ExpectSaved);
        Script.AddInstantStep("replace-game", ReplaceGame);
        Script.AddInstantStep("compile-shaders", static (script, _) => FailOn(script, ShaderCheck.CompileAll()));
    }

    static void RepeatLuck()
    {
        GlobalRandom.SeedEverything(Luck);
        CollectionUtil.CollectionUtilRandom = new Random(GlobalRandom.NewSeed());
    }

    /// <summary>Makes a player with a name who has had the lessons, with a newcomer's gear and some to spare.</summary>
    static void MakePlayer(Script script, string[] arguments)
    {
        var (save, level) = (HalvikSaveManager.Instance!.CurrentSaveGame, (int)script.Number(arguments[0]));
        save.Tutorials.SkipTutorials();
        save.Prestor.SetLevel(level);
        save.Prestor.ApplyAwardsForLevelUp();
        (save.GameData.Player.PlayerName, save.GameData.Player.LastLevelUpDisplayed) = ("Mika Berg", level);
        save.Currency.Basic.Spend(save.Currency.Basic.Balance, "sample");
        var belongings = new AwardData().AddBasicCurrency((int)script.Number(arguments[1]));
        belongings.AddInventory(HalvikInventoryItems.DefaultLureID, SpareGear);
        belongings.AddInventory(HalvikInventoryItems.DefaultLineID, SpareGear);
        belongings.ApplyWhatFits(save, "sample");
    }

    static void ReplaceGame(Script script, string[] arguments)
    {
        var saves = HalvikSaveManager.Instance!;
        saves.SaveData();
        saves.ForceReloadSaveData();
    }

    /// <summary>Compares the save on the disk with the game in what the player earns and spends.</summary>
    static void ExpectSaved(Script script, string[] arguments)
    {
        var file = LocalFileSaveBacking.FakeCognitoFilePath("Main", "Main");
        if (!File.Exists(file))
        {
            script.Fail("nothing has been saved yet");
            return;
        }
        SaveRecords.Read(File.ReadAllText(file), out SaveGame? stored);
        var current = HalvikSaveManager.Instance!.CurrentSaveGame;
        if (current.PreferencesData.LastSelectedRod != stored!.PreferencesData.LastSelectedRod)
            script.Fail($"the choice of {current.PreferencesData.LastSelectedRod} has not been saved");
        var (now, saved) = (Dump(current), Dump(stored));
        foreach (var part in (string[])["Currency", "Inventory", "Expirables", "Fish", "UnclaimedAwards", "DailySpin"])
            if (Json.Write(now[part]) != Json.Write(saved[part]))
                script.Fail($"{part} has not been saved: {Json.Write(now[part])} is {Json.Write(saved[part])} on the disk");

        static ObjectDictionary Dump(SaveGame save) =>
            Json.ParseObject(Encoding.UTF8.GetString(new MainData(save, SaveRecords.NewMetadata()).Game.Bytes))!;
    }

    /// <summary>
    /// Books legends of all the lake's species into the outing, the heaviest last. At scale 1 no rival has a heavier or longer catch.
    /// </summary>
    static void CatchGiants(Script script, string[] arguments)
    {
        var lake = Scenes.FindAll<LakeController>().Single();
        var size = new FishSize(FishSize.Level.Legendary, (float)script.Number(arguments[0]));
        var giants =
            from id in lake.Game.Lake.GetLocations().SelectMany(static place => place.GetFishInLocation()).Distinct()
            let species = VeveduZoz.Instance.Fish.Get(id)
            from _ in Enumerable.Range(0, GiantsOfAKind)
            select new FishEntry(species, size);
        foreach (var fish in giants.OrderBy(static fish => fish.ReferenceFish!.Weight[fish]))
            lake.Game.CaughtFish(fish);
        // The panel reads the outing only when it opens, so it is opened again.
        if (lake.TournamentProgress is { Shown: true } panel)
        {
            panel.Shown = false;
            panel.Shown = true;
        }
    }

    /// <summary>Skips time for the device, the game and the server inside it.</summary>
    static void SkipTime(Script script, string[] arguments)
    {
        var time = DateTimeOffset.Parse(arguments[0], CultureInfo.InvariantCulture);
        Clock.StartAt(time.UtcDateTime);
        TimeManager.Instance.SetServerTime(time.UtcDateTime, "script");
    }

    static string[] Choose(string? kind, string[] gameScenes) =>
        kind switch
        {
            "screens" => [.. gameScenes.Except(LakePlaces.All.Keys), .. ScreenTemplates.Names.Where(TemplateRoom.Register)],
            "places" => RegisterAllPlaces(),
            // "Pictures" and "PlacePictures" end the program, and the places are seen by their own tour.
            "showrooms" =>
            [
                .. Scenes
                    .Names.Except([.. gameScenes, .. LakePlaces.All.Keys])
                    .Where(static name => !name.EndsWith("Pictures") && !name.StartsWith("Lakeside/")),
            ],
            _ => [],
        };

    static string[] RegisterAllPlaces()
    {
        LakePlaces.RegisterScenes(LakePlaces.All.Values);
        return [.. LakePlaces.All.Keys];
    }

    static IEnumerator Visit(Script script, string[] scenes, string? pictureFolder)
    {
        Scenes.Register(EmptyScene, static _ => { });
        var overflows = new List<string>();
        foreach (var scene in scenes)
        {
            EngineLog.Write(LogLevel.Info, $"The tour comes to {scene}");
            for (var leaving = Scenes.Load(EmptyScene); !leaving.IsDone; )
                yield return null;
            CloseDialogs();
            // Each scene has luck of its own, whatever those before it have drawn.
            RepeatLuck();
            for (var loading = Scenes.Load(scene); !loading.IsDone; )
                yield return null;
            foreach (var frame in Enumerable.Range(0, SettlingFrames))
                yield return null;
            foreach (var (shape, width, height) in Windows)
            {
                for (script.Resize(width, height); Window.Width != width; script.Draw())
                    yield return null;
                yield return null;
                foreach (var frame in Look(scene, shape))
                    yield return frame;
                if (shape == Windows[0].Name)
                    if (Scenes.FindAll<LakeWorld>().FirstOrDefault() is { } lake && LakePlaces.All.ContainsKey(scene))
                        Shown.AddPlace(lake);
                    else
                        Shown.AddScreen(scene);
            }
            var tabs = Scenes.FindAll<Tab>(includeInactive: true).ToLookup(static tab => tab.IsOn);
            foreach (var tab in tabs[false])
            {
                tab.IsOn = true;
                foreach (var frame in Enumerable.Range(0, SettlingFrames))
                    yield return null;
                var name = tab.Object.GetBelow<Text>()?.Plain ?? tab.Name;
                foreach (var frame in Look(scene, name))
                    yield return frame;
                Shown.AddScreen(scene, name);
            }
            // Some tabs are settings, which the next screens go by.
            foreach (var tab in tabs[true].Where(static tab => tab.Exists()))
                tab.IsOn = true;
        }
        FailOn(script, scenes.Length > 0 ? overflows : ["there is nothing to visit"]);

        IEnumerable<object?> Look(string scene, string view)
        {
            script.Draw(pictureFolder == null ? null : Path.Combine(pictureFolder, $"{scene}-{view}.png"));
            yield return null;
            overflows.AddRange(
                TextFit
                    .FindOverflows(andBlanks: true)
                    .Concat(
                        Scenes
                            .FindAll<LakeController>()
                            .Where(static lake => lake.HasDesignScreen)
                            .Select(static lake => new WaterSights(lake).FaultInPlace())
                            .OfType<string>()
                    )
                    .Select(fault => $"{scene}, {view}: {fault}")
            );
        }
    }

    static void CloseDialogs()
    {
        var manager = MessageQueueManager.Instance;
        foreach (var queue in (MessageQueue[])[manager.LowPriorityGameMessages, manager.GameMessages, manager.SystemMessages])
            for (var i = queue.NumberOfMessages() - 1; i >= 0; i--)
                if (queue.GetMessageAt(i) is { } queued)
                    queue.Remove(queued.Message, DialogResult.Destroyed);
        StaticDialog.ActiveStaticDialog.OrNull()?.Destroy();
        ZAZDialog.Silence();
    }

    static void FailOn(Script script, List<string> faults)
    {
        if (faults.Count > 0)
            script.Fail(string.Join('\n', faults));
    }
}
