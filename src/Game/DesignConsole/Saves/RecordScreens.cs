/*
 * Builds pages that alter a save's kept fish, fish records, tournament entries and launch dates,
 * mainly to bring about states that otherwise take waiting. Kept fish live in a fixed set of slots
 * that may be empty, and their local reminders have to follow them. Code that moves, replaces or
 * drops a fish therefore cancels the old reminder first, and schedules a new one once the entry
 * has its final date. The time shortcuts all go through AdvanceFish, which keeps that order.
 */
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;
using static Halvik.FishCaughtData;

namespace Halvik;

/// <summary>Pages over a save's catches, tournament entries and calendar.</summary>
public static class RecordScreens
{
    /// <summary>
    /// In seconds, as the use in AddSeconds shows: 57,600 / 3,600 is 16 hours. It is handed to the
    /// catalogue lookup as the fallback value.
    /// </summary>
    const double DefaultDailySpinDelay = 57_600;

    static readonly (string Name, TimeSpan Span)[] Waits =
    [
        ("5 seconds", TimeSpan.FromSeconds(5)),
        ("30 seconds", TimeSpan.FromSeconds(30)),
        ("10.5 minutes", TimeSpan.FromMinutes(10.5)),
    ];

    static readonly FishSize.Level[] KeptSizes =
    [
        FishSize.Level.Medium,
        FishSize.Level.Large,
        FishSize.Level.Monster,
        FishSize.Level.Legendary,
    ];

    static VeveduZoz Catalogue => VeveduZoz.Instance;

    public static DesignConsoleScreen FishCaughtDataScreen(SaveGame save) =>
        new(
            "Caught Fish Data",
            (form, _) =>
            {
                var fish = save.GameData.Fish;
                form.Button("Clear Fish Caught Count", fish.FishCount.Clear);
                form.Text("<b>Recently Caught Fish</b>");
                // Reminders are cancelled through the entries, so this must happen before the
                // array is replaced. The new array has the full number of slots, each null, as the
                // slot code expects.
                if (form.Button("Clear Recent Catches"))
                {
                    Array.ForEach(fish.RecentCatches, static entry => HalvikLocalNotifications.CancelTidehaulNotification(entry));
                    fish.RecentCatches = new FishCaughtEntry?[MaxRecentFishCount];
                }
                form.Button("Make recent fish caught one hour earlier", () => AdvanceFish(save, static _ => TimeSpan.FromHours(-1)));
                form.Button("Make recent fish caught one day earlier", () => AdvanceFish(save, static _ => TimeSpan.FromDays(-1)));
                foreach (var (name, span) in Waits)
                    form.Button($"Collect fish in {name}", () => SetFishTimeRemaining(save, span));
                foreach (var size in KeptSizes)
                    form.Button($"Add Random {size} Fish", () => AddRandomFish(save, size));
                foreach (var entry in fish.RecentCatches)
                    form.Text(entry?.Fish.ToString() ?? "null");
                form.Text("<b>Interesting Fish</b>");
                foreach (var lake in Catalogue.Lakes)
                    form.Button($"Set Legendary Record at {lake.Name}", () => SetLegendaryRecordAtLake(fish.InterestingFish, lake));
                form.Button("Clear Fish Records", fish.InterestingFish.Clear);
                foreach (var record in fish.InterestingFish)
                    form.Text($"   {record.Fish.ToFishEntry()} at {record.Location}");
            }
        );

    /// <summary>Moves the date of every kept fish, and its reminder with it.</summary>
    public static void AdvanceFish(SaveGame save, Func<FishCaughtEntry, TimeSpan> amount)
    {
        // OfType passes over the empty slots, which hold null.
        foreach (var entry in save.GameData.Fish.RecentCatches.OfType<FishCaughtEntry>())
        {
            // Cancelled while the entry still has its old date and scheduled again after the
            // change, so that no reminder stays behind for the old time. The amount may differ
            // from fish to fish and is computed from the old date.
            HalvikLocalNotifications.CancelTidehaulNotification(entry);
            entry.DateCaught += amount(entry);
            HalvikLocalNotifications.ScheduleTidehaulNotification(entry);
        }
    }

    static void SetFishTimeRemaining(SaveGame save, TimeSpan wanted)
    {
        // Fixed once, so that the fish aim at the same moment.
        var ready = GameTime.Now + wanted;
        // The shift is the target minus the present redemption time. At 12:00:00 with 30 seconds
        // wanted, a fish due at 14:00:00 gets minus 1:59:30, which moves its catch date back by
        // that much. A fish already overdue gets a positive shift and is moved forward.
        AdvanceFish(save, entry => ready - TidehaulManager.GetRedemptionTime(entry));
    }

    /// <summary>Puts a random fish into a slot, the first one when none is free.</summary>
    public static void AddRandomFish(SaveGame save, FishSize.Level size)
    {
        var slots = save.GameData.Fish.RecentCatches;
        // A negative slot number, meaning none is free, becomes 0, so the fish in the first slot
        // is replaced.
        var (slot, location) = (Math.Max(0, save.Tidehaul.FirstSlotAvailable), Catalogue.LakeLocations.ToList().RandomElement()!);
        // Must come before the slot is overwritten, or the reminder of the replaced fish could no
        // longer be reached. The slot may be empty.
        HalvikLocalNotifications.CancelTidehaulNotification(slots[slot]);
        var entry = slots[slot] = new()
        {
            Fish = new()
            {
                FishID = RandomFishID(location),
                Level = size,
                Scale = GlobalRandom.Value,
            },
            Location = location.ID,
            Lure = Catalogue.Inventory.GetItems<Lure>().ToList().RandomElement()?.ID,
            DateCaught = PropertyList.NearestPListDateTime(GameTime.Now),
        };
        HalvikLocalNotifications.ScheduleTidehaulNotification(entry);
    }

    /// <summary>
    /// Relies on the location having at least one fish.
    /// </summary>
    static string RandomFishID(LakeLocation location) => location.GetFishInLocation().ToList().RandomElement()!;

    static void SetLegendaryRecordAtLake(List<FishCaughtEntry> records, Lake lake)
    {
        var location = lake.GetLocations().RandomElement()!;
        var fish = new FishEntry(Catalogue.Fish.Get(RandomFishID(location)), new(FishSize.Level.Legendary, .5f));
        // The empty list excludes no names, so a legendary name may turn up more than once among
        // the records.
        var record = new FishCaughtEntry(fish, null, GameTime.Now, Fish.RandomLegendaryName([])) { Location = location.ID };
        // Keeps one record per kind of fish and lake. The location inside the lake may differ from
        // the old one; a different kind of fish is added beside it.
        var old = records.FindIndex(other => other.Fish.FishID == record.Fish.FishID && other.GetLake() == lake);
        if (old >= 0)
            records[old] = record;
        else
            records.Add(record);
    }

    public static DesignConsoleScreen TeamPlayDataScreen(SaveGame save)
    {
        var (data, typedID) = (save.GameData.TeamPlay, "0");
        return new(
            "Team Play",
            (form, console) =>
            {
                // An emptied field is stored as null, so the custom key is absent rather than
                // blank.
                form.Field("Custom Player Key", data.LocalID, key => data.LocalID = key == "" ? null : key);
                form.NumberField("Player ID", data.PlayerID, id => data.PlayerID = id);
                foreach (var id in data.Tournaments)
                    console.Link($"{id}", () => TournamentInfoScreen(data, id));
                form.Field("Tournament ID", ref typedID, isValid: static text => long.TryParse(text, out _));
                // Parsed again on the click, because the field keeps raw text; text that is not a
                // whole number joins nothing.
                if (form.Button("Join Tournament") && long.TryParse(typedID, out var joined))
                    data.PayEntryFee(joined);
            }
        );
    }

    static DesignConsoleScreen TournamentInfoScreen(TeamPlayData data, long id) =>
        new(
            $"Tournament {id}",
            (form, console) =>
            {
                form.Text($"Number of entries: {data.GetNumberOfEntriesInTournament(id)}");
                form.Button("Pay Entry Fee", () => data.PayEntryFee(id));
                // Until the fee is paid the page ends here. The check follows the fee button, so
                // the remaining actions can appear as soon as payment is recorded.
                if (!data.PaidForTournament(id))
                    return;
                if (form.Button("Remove From Tournament List"))
                {
                    data.FinishTournament(id);
                    console.PopScreen();
                }
                form.Button("Enter Tournament", () => data.StartTournamentGame(id));
                form.Button("Submit Entry", () => data.ScoreSubmitted(id));
            }
        );

    public static DesignConsoleScreen ScheduleDataScreen(SaveGame save) =>
        new(
            "Schedule Data",
            (form, _) =>
            {
                var (data, now) = (save.GameData.Schedule, GameTime.Now);
                form.NumberField("Consecutive days launched", data.ConsecutiveDays, 0, int.MaxValue, days => data.ConsecutiveDays = days);
                // The date part drops the time of day, so these buttons set midnight of the day
                // and compare by whole days.
                form.Button("Make Double Payout Day Today", () => data.DoublePayoutDate = now.Date);
                form.Button("Make Last Launch Yesterday", () => data.LastLaunch = now.Date.AddDays(-1));
                form.Button("Make Last Launch Two Days Ago", () => data.LastLaunch = now.Date.AddDays(-2));
                form.Toggle("Has Seen IAP Ad", ref data.IAPAdDisplayed);
                form.NumberField("Long Sessions Today", data.LongSessionsToday, count => data.LongSessionsToday = count);
                form.Button("Reset \"Daily Spinner\" For Today", () => save.GameData.DailySpin?.ResetToNewDay());
                // Dates the last activation so that the delay runs out in 10 seconds. With the
                // fallback delay that is 10 - 57,600 = -57,590 seconds, or 15:59:50 ago.
                if (form.Button("Expire \"Daily Spinner\" in 10 seconds"))
                    data.LastDailySpinActivationDate = now.AddSeconds(
                        10 - Catalogue.GetValue("DailySpin.Delay", null, DefaultDailySpinDelay)
                    );
            }
        );
}
