/*
 * Forms the menu through which a save's contents are inspected and changed. Control runs from the
 * user page to the page of one save, on to its game data, and from there to leaf pages here or in
 * the wallet, record and award classes. Links receive a factory, so a page and whatever it
 * prepares outside its drawing lambda are made when the factory runs, and the same save object is
 * handed down the whole way. Values read inside the lambda follow later edits, prepared ones do
 * not.
 */
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The tree of pages over one save game: the current one, or the copy on the recovery page. Edits go straight into it; nothing saves.
/// </summary>
public static class BrowseDataScreens
{
    /// <summary>
    /// Bounds the typed level field alone; the Level Up button adds one to the present level
    /// without consulting it.
    /// </summary>
    const int HighestTypedLevel = 100;

    static VeveduZoz Catalogue => VeveduZoz.Instance;

    public static DesignConsoleScreen UserDataScreen() =>
        new(
            "User Data",
            static (form, console) =>
            {
                // The current save is looked up inside the factory, so the page gets the save in
                // use at that moment. The save manager must exist by then.
                console.Link("Browse Data", static () => BrowseDataScreen(HalvikSaveManager.Instance!.CurrentSaveGame));
                form.Button("Clear Preferences", () => DeviceScreens.ClearPlayerPrefs(console));
            }
        );

    public static DesignConsoleScreen BrowseDataScreen(SaveGame save) =>
        new(
            "Browse Data",
            (_, console) =>
            {
                console.Link("Game Data", () => BrowseGameDataScreen(save));
                console.Link("Preferences Data", () => BrowsePreferencesDataScreen(save));
                // "No Identity" needs both the provider and the ID to be null or empty. If one of
                // them is filled, the three lines are shown, with the missing part left blank.
                console.Link(
                    "Identities Data",
                    () =>
                        DesignConsoleScreen.OfText(
                            "Identities Data",
                            save.Identity is { Provider: null or "", ID: null or "" }
                                ? "No Identity"
                                : $"Provider: {save.Identity.Provider}\nName: {save.Identity.IdentityName}\nID: {save.Identity.ID}"
                        )
                );
                console.Link("Merged Transaction Data", () => LedgerScreen(save));
            }
        );

    static DesignConsoleScreen LedgerScreen(SaveGame save)
    {
        // The text is taken once, when the page is built. Clearing the transactions empties the
        // save but leaves this text standing until the page is opened again.
        var ledger = Text.AsWritten(save.Transactions.ToString());
        return new(
            "Merged Transaction Data",
            (form, _) =>
            {
                form.Text(ledger);
                form.Button("Clear Transactions", () => save.Transactions.ClearTransactions(save));
            }
        );
    }

    static DesignConsoleScreen BrowseGameDataScreen(SaveGame save) =>
        new(
            "Game Data",
            (_, console) =>
            {
                console.Link("Lake Status", () => BrowseLakeDataScreen(save));
                console.Link("Player Data", () => BrowsePlayerDataScreen(save));
                console.Link("Challenges", () => BrowseChallengesDataScreen(save));
                console.Link("Currency", () => WalletScreens.DesignConsoleBrowseCurrencyDataScreen(save));
                console.Link("Inventory", () => WalletScreens.DesignConsoleBrowseInventoryDataScreen(save));
                console.Link("Expirables", () => WalletScreens.DesignConsoleBrowseExpirablesDataScreen(save));
                console.Link("Caught Fish/Tide Haul", () => RecordScreens.FishCaughtDataScreen(save));
                console.Link("Unclaimed Awards", () => AwardScreens.UnclaimedAwardsDataScreen(save));
                console.Link("Team Play Data", () => RecordScreens.TeamPlayDataScreen(save));
                console.Link("Schedule Data", () => RecordScreens.ScheduleDataScreen(save));
                console.Link("Auto Payouts", () => AwardScreens.AutoPayoutDataScreen(save));
                console.Link("Tracked Achievements", () => AwardScreens.TrackedAchievementsScreen(save));
                console.Link("Show JSON Data", () => JsonScreen(save));
            }
        );

    static DesignConsoleScreen JsonScreen(SaveGame save)
    {
        // Serialized once rather than on each draw, so the page shows the game data as it was on
        // opening. Preferences, identity and transactions are read from other members of the save
        // and are not asked for here.
        var json = ReflectionSerializer.SerializeToJSON(save.GameData).Replace("\t", "    ");
        return new(DesignConsoleScreen.DefaultTitle, (form, _) => form.SelectableText("", json));
    }

    static DesignConsoleScreen BrowsePreferencesDataScreen(SaveGame save)
    {
        var (data, tutorials) = (save.PreferencesData, Enum.GetValues<Tutorial>());
        string[] lakes = [.. Catalogue.Lakes.Select(static lake => lake.ID)],
            locations = [.. Catalogue.LakeLocations.Select(static location => location.ID)];
        return new(
            "Preferences Data",
            (form, _) =>
            {
                form.Field("Last Lure", ref data.LastSelectedLure);
                form.Field("Last Rod", ref data.LastSelectedRod);
                form.Field("Last Reel", ref data.LastSelectedReel);
                form.Field("Last Line", ref data.LastSelectedLine);
                form.Field("Last Saltwater Rod", ref data.LastSelectedSaltwaterRod);
                form.Field("Last Saltwater Reel", ref data.LastSelectedSaltwaterReel);
                form.Field("Last Saltwater Line", ref data.LastSelectedSaltwaterLine);
                // Shows on only when each tutorial has been seen: with one unseen it is off, and
                // switching it on marks the whole set. Switching it off clears the whole set,
                // including those seen in play.
                form.Toggle(
                    "All Tutorials",
                    tutorials.All(tutorial => save.Tutorials.HasSeenTutorial(tutorial)),
                    seen => Array.ForEach(tutorials, tutorial => save.Tutorials.SetHasSeenTutorial(tutorial, seen))
                );
                form.Text("<b>Tutorials</b>");
                foreach (var tutorial in tutorials)
                    form.Toggle(
                        $"{tutorial}",
                        save.Tutorials.HasSeenTutorial(tutorial),
                        seen => save.Tutorials.SetHasSeenTutorial(tutorial, seen)
                    );
                // Changing the type also clears the stored place, because a lake ID would have no
                // match in the list of locations, nor a location ID among the lakes. The list to
                // pick from is chosen just below by the new type; types other than these two offer
                // none.
                form.Choice("Last Location Type", data.LastLocationType, type => (data.LastLocationType, data.LastLocation) = (type, null));
                if (data.LastLocationType == PreferencesData.SceneType.LakeMap)
                    Places("Lake", lakes);
                else if (data.LastLocationType == PreferencesData.SceneType.Location)
                    Places("Location", locations);

                // A missing place is shown as an empty string, which stands for no selection yet.
                // The IDs serve as both lists, so what is picked is exactly what is stored.
                void Places(string label, string[] ids) =>
                    form.Choice(label, data.LastLocation ?? "", ids, ids, id => data.LastLocation = id, 2);
            }
        );
    }

    static DesignConsoleScreen BrowsePlayerDataScreen(SaveGame save)
    {
        var player = save.GameData.Player;
        return new(
            "Player Data",
            (form, console) =>
            {
                form.Text("<b>Character</b>");
                form.Field("Player Name", ref player.PlayerName);
                form.NumberField<int>("Name Change Count", player.RenameCount, count => player.RenameCount = count);
                form.Choice("Character", player.Character, character => player.Character = character, 3);
                form.Choice("Skin Color", player.SkinColor, SetSkinColor, 3);
                form.Text("<b>Tournaments</b>");
                form.NumberField("Entered", player.TournamentsEntered, count => player.TournamentsEntered = count);
                form.NumberField("Won", player.TournamentsWon, count => player.TournamentsWon = count);
                form.NumberField("Placed", player.TournamentsPlaced, count => player.TournamentsPlaced = count);
                // Shown for reading only; the points are edited lake by lake on the lake pages,
                // where they are stored under the lake's ID.
                form.Text($"Tournament Points: {player.GetLakeTournamentPoints(null)}");
                form.Text("<b>Level</b>");
                // Brings both level-up markers to the present level: at level 12 each becomes 12,
                // whatever it held before. The level itself and the currency balance are not
                // written here.
                form.Button(
                    "Reset currency awards to current level",
                    () => player.LastLevelUpDisplayed = player.LastLevelUpAwarded = player.Level
                );
                form.NumberField("Level", player.Level, 0, HighestTypedLevel, SetLevel);
                // Unlike the typed field, this leaves the last displayed level behind, so that the
                // level-up display has a new level to find. For the save being played the console
                // is closed before that display is asked for; for a copy it stays open.
                if (form.Button("Level Up"))
                {
                    save.Prestor.SetLevel(player.Level + 1);
                    if (IsPlayed())
                        console.CloseConsole();
                    Celebrate();
                }
                if (form.Button("Award Random Prestor"))
                {
                    // At level 10 the bounds are 21 and 50, and one is added to the number drawn.
                    // At level 0 five times the level is 0, below the lower bound of 1, so the
                    // upper one becomes 2 and the range stays in order. From level 1 on, five
                    // times the level is the larger value.
                    var least = 2 * player.Level + 1;
                    save.Prestor.AwardPrestor(GlobalRandom.Range(least, Math.Max(least + 1, 5 * player.Level)) + 1);
                    Celebrate();
                }
                // The slider moves within the present level and stops one point short of the next.
                // If a level began at 500 and the next at 800, it would run from 0 to 299, and a
                // total of 620 would show as 120. The start is added back before the total is
                // stored. Max keeps the upper end from falling below 0.
                var start = PrestorCalculator.TotalPrestorForLevel(player.Level);
                var last = Math.Max(0, PrestorCalculator.TotalPrestorForLevel(player.Level + 1) - start - 1);
                form.IntSlider("Level Progress", (int)player.Prestor - start, 0, last, points => save.Prestor.SetPrestor(start + points));
            }
        );

        // The colour is stored before the notification goes out, so that listeners reading the
        // save find the new one.
        void SetSkinColor(PlayerData.PlayerSkinColor colour)
        {
            player.SkinColor = colour;
            if (IsPlayed())
                NotificationCenter.DefaultCenter.PostNotification(PlayerLook.ChosenNotification, save);
        }

        // Moves the displayed marker along with the level, so a typed level counts as already
        // shown. The awarded marker is left as it was.
        void SetLevel(int level)
        {
            save.Prestor.SetLevel(level);
            player.LastLevelUpDisplayed = level;
        }

        // The page may also show a copy, of which the running game must not hear.
        bool IsPlayed() => save == HalvikSaveManager.Instance?.CurrentSaveGame;

        // The award check runs for a copy too, since it works on the save itself; only the display
        // is kept for the save being played. Callers change the level or the points first, so that
        // both steps see the new state.
        void Celebrate()
        {
            save.PlayAwards.CheckAwards();
            if (IsPlayed())
                LevelUpController.DisplayIfNecessary(save);
        }
    }

    static DesignConsoleScreen BrowseLakeDataScreen(SaveGame save) =>
        new(
            "Lakes",
            (_, console) =>
            {
                foreach (var lake in Catalogue.Lakes.OrderBy(static lake => lake.SortOrder))
                    console.Link(lake.Name ?? lake.ID, () => BrowseLakeScreen(save, lake));
            }
        );

    static DesignConsoleScreen BrowseLakeScreen(SaveGame save, Lake lake) =>
        new(
            lake.Name ?? lake.ID,
            (form, _) =>
            {
                // Read anew on each draw, so a page left open past midnight compares hot spots
                // with the new day.
                var (lakes, player, today) = (save.GameData.Lakes, save.GameData.Player, GameTime.Now.Date);
                Status("Current Status", lake.ID);
                form.Text("<b>Location Status</b>");
                foreach (var location in lake.GetLocations())
                {
                    Status(location.Name ?? location.ID, location.ID);
                    // A hot spot counts as discovered only when its stored date is exactly today;
                    // one from an earlier day shows as off.
                    var isFound = lakes.GetHotSpotExpirationDate(location.ID) == today;
                    // The toggle reports whether it was changed and leaves the new state in
                    // isFound. Without this early exit the discovery would be written or removed
                    // on each draw, not just on a click.
                    if (!form.Toggle("Discovered Secret Hotspot", ref isFound))
                        continue;
                    if (isFound)
                        lakes.SetHotSpotDiscovery(location.ID, today);
                    else
                        lakes.UnsetHotSpotDiscovery(location.ID);
                }
                form.NumberField(
                    "Tournament Points",
                    player.GetLakeTournamentPoints(lake.ID),
                    0,
                    int.MaxValue,
                    points => player.LakeTournamentPoints[lake.ID] = points
                );

                // Lakes and locations share one status lookup keyed by ID, which is why the same
                // helper serves both.
                void Status(string label, string id) => form.Choice(label, lakes.GetStatus(id), status => lakes.SetStatus(id, status));
            }
        );

    static DesignConsoleScreen BrowseChallengesDataScreen(SaveGame save) =>
        new(
            "Active Challenges By Location",
            (form, console) =>
            {
                foreach (var location in Catalogue.LakeLocations)
                    console.Link(location.ID, () => LocationChallengesScreen(save, location));
                // Loops over a copy, because Reset removes the entry from the live collection
                // while the loop is still running.
                foreach (var (id, challenge) in save.GameData.Challenges.ToList())
                {
                    form.Text(id, $"{challenge}");
                    form.Button("Reset", () => save.GameData.Challenges.Remove(id));
                }
            }
        );

    static DesignConsoleScreen LocationChallengesScreen(SaveGame save, LakeLocation location)
    {
        // The choices are worked out once on opening, from the state of the save at that moment.
        var challenges = Catalogue.Challenges.GetValidChallenges(location, save, null);
        return new(
            location.ID,
            (form, console) =>
            {
                form.Text("<b>Choose New Challenge</b>");
                foreach (var challenge in challenges)
                {
                    if (form.Button(challenge.ID))
                    {
                        // The challenge is set before the page is left. The loop is not cut short,
                        // so the remaining choices are still drawn in this pass.
                        save.Challenges.SetActiveChallenge(location, challenge);
                        console.PopScreen();
                    }
                    form.Text(challenge.GetGoalText(null, null));
                }
            }
        );
    }
}
