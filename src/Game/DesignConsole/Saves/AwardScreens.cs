/*
 * Builds debug pages that edit the award records of the save handed in. A builder runs once when
 * its page is made and captures the save's live objects together with lists of prepared labels.
 * The drawing lambda then reads the live objects and writes changes back through buttons, fields
 * and toggles. The prepared labels therefore stay as they were when the page was built, while the
 * values beside them are read afresh.
 */
using Vantor.DesignConsole;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>Pages over what a save has yet to claim, what it was paid, and what its achievements count.</summary>
public static class AwardScreens
{
    const int LongestTitle = 40;
    const string Ellipsis = "...";

    public static DesignConsoleScreen UnclaimedAwardsDataScreen(SaveGame save)
    {
        var awards = save.GameData.UnclaimedAwards;
        var challenges = VeveduZoz
            .Instance.Challenges.Where(static challenge => challenge is not AchievementChallenge)
            .Select(challenge => (challenge, $"{Shorten(challenge.Name ?? "")} ({Shorten(challenge.GetGoalText(null, save))})"))
            .ToList();
        return new(
            "Unclaimed Awards",
            (form, _) =>
            {
                form.Text("<b>Current Unclaimed Awards</b>");
                form.Button("Clear Unclaimed Awards", awards.Clear);
                // Clearing sits before this loop and adding after it, so the award list is not
                // changed while it is being enumerated.
                foreach (var award in awards)
                    form.Text($"{award}");
                form.Text("<b>Complete Challenge</b>");
                foreach (var (challenge, title) in challenges)
                    form.Button(title, () => awards.Add(new(challenge, GameTime.Now)));
                form.Text("<b>Tournaments</b>");
                foreach (var tournament in save.TeamPlay.Session.TournamentFactory.CachedTournaments.Cast<HalvikTournament>())
                    if (form.Button($"Add Tournament Prize ({tournament.TournamentID}: {tournament.Title})"))
                        awards.Add(new(tournament.TournamentID, GameTime.Now));
            }
        );
    }

    /// <summary>
    /// A text of 40 characters passes unchanged; one of 41 keeps its first 37 and gains the three
    /// dots, so the result is 40 long again.
    /// </summary>
    static string Shorten(string text) => text.Length > LongestTitle ? text[..(LongestTitle - Ellipsis.Length)] + Ellipsis : text;

    public static DesignConsoleScreen TrackedAchievementsScreen(SaveGame save)
    {
        var (data, key) = (save.GameData.Achievements, "");
        // A counter at 0 is removed from the record, but its field must stay while somebody types in it.
        var ids = data.GetTrackedDataIDs().ToList();
        return new(
            "Tracked Achievements",
            (form, _) =>
            {
                foreach (var id in ids)
                    form.NumberField(id, data.GetTrackedData(id), count => data.SetTrackedData(id, count));
                form.Field("Key To Add", ref key);
                if (!form.Button("Add Key"))
                    return;
                // The new counter starts at 1 because 0 would drop it from the record. A key that
                // is already counted is set to 1 as well.
                data.SetTrackedData(key, 1);
                // Union drops a repeated key, so no second field appears for it. The list is
                // replaced only after the loop above has finished with it.
                ids = [.. ids.Union([key])];
            }
        );
    }

    public static DesignConsoleScreen AutoPayoutDataScreen(SaveGame save)
    {
        var paid = save.GameData.PlayAwards!;
        var payouts = VeveduZoz
            .Instance.AutoAwards.GetAllPayouts()
            .Select(static payout => (payout.ID, payout.GetAward(null).GetList(",", true)))
            .ToList();
        return new(
            "Auto Payouts",
            (form, _) =>
            {
                foreach (var (id, award) in payouts)
                {
                    form.Toggle(id, paid.HasBeenAwarded(id), isPaid => paid.SetAwarded(id, isPaid));
                    form.Text($"Payout: {award}");
                }
            }
        );
    }
}
