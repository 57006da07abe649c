/*
 * Replays a script of fishing steps against the real save game code and prints the effect of each.
 * Run splits the input into words and hands every non-empty line to Replay.Play, which matches it
 * to a step and changes the game. Replay owns the session, the stepped clock and the current
 * outing, so the order of the steps matters: a catch needs an outing begun by an earlier go. End
 * prints the final state and saves, and Dispose then removes the folder of a temporary player.
 */
using System.Globalization;
using Halvik.Desktop;
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Plays a written list of catches and other steps in a save game, and tells what every catch was worth.</summary>
static class ProgressCommand
{
    public const string Usage = """
        ./tool progress [FILE] [--data-dir DIR]

        Plays the steps in the file, or those from standard input, one a line. Without a data folder a new player lives through them.

          at 2026-06-01 12:00                           the time is this (UTC)
          wait 4:30                                     hours and minutes pass
          go lakeMinnetonkaSpot0                        begin an outing
          catch largemouthbass Large 0.5 [release]      a fish of that size is paid at once,
          catch largemouthbass Large 0.5 keep [SLOT]    or laid on ice
          claim SLOT                                    take what it is worth now
          collect                                       take all waiting awards
          leave                                         end the outing
          # ...                                         says nothing
        """;

    /// <summary>
    /// A line that is not understood throws, so the End below is not reached, but the using still
    /// disposes the replay.
    /// </summary>
    public static int Run(string[] args)
    {
        using var replay = new Replay(args);
        var number = 0;
        foreach (var line in System.Text.Encoding.UTF8.GetString(StandardStreams.Read(replay.File)).Split('\n'))
        {
            // Blank and comment lines are counted too, so the number in the message matches the
            // line in the input.
            number++;
            // Text after a # is dropped before the split, so a remark may follow a step on the
            // same line.
            var step = line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (step.Length > 0 && !replay.Play(step))
                throw new UsageException($"Line {number} says \"{line.Trim()}\"; ./tool progress --help lists the steps.");
        }
        return replay.End();
    }

    sealed class Replay : IDisposable
    {
        static readonly DateTime Start = new(2026, 6, 1, 12, 0, 0, DateTimeKind.Utc);

        readonly SaveSession session;
        readonly DirectoryInfo? newPlayer;
        SoloGame? outing;

        SaveGame Save => session.Game;
        /// <summary>
        /// The first plain argument names the script. It is null when there is none.
        /// </summary>
        public string? File => session.Arguments.FirstOrDefault();

        public Replay(string[] args)
        {
            // The clock and the random seed are set before the session is made, so that a script
            // starts from the same time and seed on each run. A --now among the arguments is read
            // by the session's constructor and so replaces Start.
            Clock.IsStepped = true;
            Clock.StartAt(Start);
            GlobalRandom.SeedEverything(1);
            session = new(args);
            // The arguments must be parsed once to learn whether a data folder was named. If not,
            // a second session is made from the same arguments plus a new temporary folder, and
            // the first one is dropped before it is opened.
            if (session.Get(Options.DataFolder) == null)
            {
                newPlayer = Directory.CreateTempSubdirectory("halvik-progress");
                session = new([.. args, "--data-dir", newPlayer.FullName]);
            }
            session.Open();
            // Only the temporary player skips the tutorials; a game from a named folder keeps its
            // own progress in them.
            if (newPlayer != null)
                Save.Tutorials.SkipTutorials();
            NotificationCenter.DefaultCenter.AddObserver(LevelChanged, PrestorManager.LevelChangedNotification);
        }

        public void Dispose()
        {
            // The diary is flushed while the data folder still exists. Only the temporary folder
            // is deleted, since newPlayer is null when the caller named one.
            EventDiary.Flush();
            newPlayer?.Delete(recursive: true);
        }

        /// <summary>Plays one step. False for one that is not understood.</summary>
        public bool Play(string[] step)
        {
            // Each case checks its words in its when clause, so an unknown ID, a malformed number
            // or a missing outing falls through to the default and is reported as a line that is
            // not understood.
            switch (step)
            {
                case ["at", var date, var time]
                    when DateTime.TryParse(
                        $"{date} {time}",
                        CultureInfo.InvariantCulture,
                        DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
                        out var now
                    ):
                    SetTime(now);
                    return true;
                // The text is read as a TimeSpan, so 4:30 is four hours and thirty minutes.
                case ["wait", var time] when TimeSpan.TryParse(time, CultureInfo.InvariantCulture, out var wait):
                    SetTime(GameTime.Now + wait);
                    return true;
                case ["go", var id] when VeveduZoz.Instance.LakeLocations.Get(id) is { Lake: { } lake } location:
                    outing = new SoloGame(Save, lake, location, GameTime.Now);
                    Tell($"At {location.Name}, {lake.Name}. {outing.CurrentChallenge!.GetGoalText(Save)}");
                    return true;
                case ["catch", var id, var level, var scale, .. var then]
                    when outing != null
                        && VeveduZoz.Instance.Fish.Get(id) is { } species
                        && Enum.TryParse<FishSize.Level>(level, ignoreCase: true, out var size)
                        && float.TryParse(scale, CultureInfo.InvariantCulture, out var within):
                    return Catch(outing, new(species, new(size, within)), then);
                case ["claim", var number] when int.TryParse(number, out var slot) && Save.Tidehaul.GetFishInSlot(slot) is { } kept:
                    // The worth is read before the claim, so both messages can name the award as
                    // it stood at that moment.
                    var worth = Save.Tidehaul.GetCurrentAward(kept, withBonus: false);
                    Tell(
                        Save.Tidehaul.ClaimFish(kept, withBonus: false)
                            ? $"Slot {slot} pays {Text(worth)}"
                            : $"There is no room for {Text(worth)}"
                    );
                    return true;
                case ["collect"]:
                    // The loop runs over a copy, because claiming may take awards out of the list.
                    foreach (var award in Save.GameData.UnclaimedAwards.ToArray())
                        Tell($"{award.AwardType} {award.ID}: {(Save.UnclaimedAwards.Claim(award) is { } paid ? Text(paid) : "waits")}");
                    return true;
                case ["leave"] when outing != null:
                    outing.EndOuting();
                    Save.Lakes.FinishedFishing(outing);
                    // Without an outing, a further catch or leave is refused until the next go.
                    outing = null;
                    return true;
                default:
                    return false;
            }
        }

        /// <summary>
        /// The device clock and the server time are moved together, so that code that asks either
        /// one sees the same moment.
        /// </summary>
        static void SetTime(DateTime now)
        {
            Clock.StartAt(now);
            TimeManager.Instance.SetServerTime(now, "progress");
        }

        /// <summary>
        /// Plays a catch in a fixed order: the outing counts the fish, the record is updated, new
        /// awards and the challenge are shown, and last the fish is kept or released. Returns false
        /// for an ending it does not know, before anything in the game has changed.
        /// </summary>
        bool Catch(SoloGame outing, FishEntry fish, string[] then)
        {
            // -1 stands for no slot given. "keep 2" sets 2, while a plain "keep" leaves -1 and
            // later takes the first free slot.
            var slot = -1;
            if (then is not ([] or ["release"] or ["keep"]) && !(then is ["keep", var number] && int.TryParse(number, out slot)))
                return false;
            Tell(fish.ToString().Trim());
            // The old record and the number of waiting awards must be read before the catch
            // changes them. They are what the new state is compared with below.
            var record = Save.GameData.Fish.GetRecordsForLake(outing.Lake, fish.ReferenceFish!);
            var waiting = Save.GameData.UnclaimedAwards.Count;
            outing.CaughtFish(fish);
            Line(
                "context",
                string.Join(
                    ", ",
                    outing
                        .GenerateContext()
                        .Select(variable =>
                            string.Create(CultureInfo.InvariantCulture, $"{variable.Key} {variable.Value.CurrentValue:0.###}")
                        )
                )
            );
            outing.UpdateRecord(fish, "Old Tom");
            Line(
                "record",
                record == null ? "the first one here"
                    : record.Size.CompareTo(fish.Size) < 0 ? $"better than {record}"
                    : $"still {record}"
            );
            // Awards past the old count are the ones this catch brought: with 3 waiting before and
            // 5 now, the last two are listed. They are only looked at here, and wait for a collect
            // step.
            foreach (var award in Save.GameData.UnclaimedAwards.Skip(waiting))
                Line(
                    "earned",
                    $"{award.AwardType} {award.ID}: {(Save.UnclaimedAwards.GetAward(award) is { } later ? Text(later) : "nothing")}"
                );
            // The finished challenge has to be read before it is consumed. The line after that
            // shows the goal that is current from then on.
            if (outing.FinishedChallenge is { } finished)
                Line("challenge", $"{finished.Challenge!.Name} {(finished.IsCompletedSuccessfully(Save) ? "done" : "failed")}");
            outing.ConsumeFinishedChallenge();
            Line("challenge", outing.CurrentChallenge!.GetGoalText(Save));
            if (then is ["keep", ..])
                Line(
                    "kept",
                    Save.Tidehaul.SaveFishForLaterRedemption(fish, outing, slot < 0 ? Save.Tidehaul.FirstSlotAvailable : slot)
                        ? "on ice"
                        : "no free slot"
                );
            else
                Line(
                    "released",
                    Save.Tidehaul.GetAwardForImmediateThrowback(fish) is { } award && Save.Tidehaul.ClaimAwardForImmediateThrowback(fish)
                        ? Text(award)
                        : "for nothing"
                );
            ShowPlayer();
            return true;
        }

        /// <summary>
        /// Runs as a notification observer, so its line appears in the middle of the output of
        /// whichever step raised the level.
        /// </summary>
        void LevelChanged(Notification note) =>
            Line(
                "level",
                $"{note.UserInfo.Get<int>(PrestorManager.OldKey)} -> {note.UserInfo.Get<int>(PrestorManager.NewKey)}: {Text(Save.Prestor.LastLevelUpReward!)}"
            );

        void ShowPlayer()
        {
            var player = Save.GameData.Player;
            Line(
                "player",
                $"level {player.Level} {PrestorCalculator.TitleForLevel(player.Level)} ({(int)player.Prestor} of {PrestorCalculator.TotalPrestorForLevel(player.Level + 1)}), "
                    + string.Join(
                        ", ",
                        Save.Currency.Currencies.Values.Select(purse => purse.CurrencyType.ToString(purse.Balance, shortStr: false))
                    )
            );
            Line("slots", string.Join(", ", Enumerable.Range(0, FishCaughtData.MaxRecentFishCount).Select(Slot)));
        }

        /// <summary>
        /// A fish in the slot is looked for first, and shown with the share of its award that it
        /// still brings, so 0.75 prints as 75%. Only an empty slot is told apart as locked or free.
        /// </summary>
        string Slot(int slot) =>
            Save.Tidehaul.GetFishInSlot(slot) is { } kept
                ? $"{kept.Fish.FishID} {TidehaulManager.GetCurrentRedemptionPercent(kept).ToString("0%", CultureInfo.InvariantCulture)}"
            : Save.Tidehaul.GetSlotStatus(slot) == TidehaulManager.SlotStatus.Locked ? "locked"
            : "free";

        /// <summary>
        /// Replaces the two coloured symbols in the game's display text with words that a console
        /// can show.
        /// </summary>
        static string Text(AwardData award) =>
            award
                .GetDisplayString(includeNothing: true)
                .Replace("<color=white>~</color>", "reputation ")
                .Replace("<color=white>`</color>", "points ");

        static void Tell(string text) => Console.WriteLine($"{GameTime.Now:yyyy-MM-dd HH:mm}  {text}");

        static void Line(string what, string text) => Console.WriteLine($"  {what, -10}{text}");

        /// <summary>
        /// Saves after the last step, so in a named data folder the outcome of the script remains
        /// for later commands.
        /// </summary>
        public int End()
        {
            Tell("The end");
            ShowPlayer();
            session.Save();
            return session.Close();
        }
    }
}
