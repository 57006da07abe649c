/*
 * Shows the achievements as scrolling rows. `Load` joins two answers of the platform, descriptions
 * and progress, into entries, which the constructor sorts and `MakeRow` turns into rows. `Summary`
 * puts such entries into one line of text.
 */
using Vantor;
using Vantor.Engine.Interface;

namespace Halvik.Desktop;

/// <summary>All achievements: first those that are earned, then the others by how far they have come.</summary>
sealed class AchievementList : ScrollView
{
    public sealed record Entry(AchievementDescription About, float Percent)
    {
        public bool IsEarned => Percent >= 100;
    }

    /// <summary>
    /// Sorting by percentage alone brings the earned ones first, since earned means 100 or more.
    /// The sort is stable, so equals keep the platform's order.
    /// </summary>
    public AchievementList()
        : base(new Column(10) { Align = Align.Stretch, Padding = new Edges(0, 0, 22, 0) }) =>
        Load(entries => Add(entries.OrderByDescending(static entry => entry.Percent).Select(MakeRow)));

    /// <summary>
    /// Progress is asked for once the descriptions are there, and an achievement without any counts
    /// as 0. With no platform `loaded` is not called, and the list stays empty.
    /// </summary>
    public static void Load(Action<Entry[]> loaded) =>
        GameServices.Platform?.LoadAchievementDescriptions(descriptions =>
            GameServices.Platform.LoadAchievements(progress =>
                loaded([.. descriptions.Select(about => new Entry(about, progress.GetValueOrDefault(about.ID)))])
            )
        );

    public static string Summary(Entry[] all)
    {
        var earned = Array.FindAll(all, static entry => entry.IsEarned);
        // Only earned ones bring points: with 10, 20 and 30 points at 100, 40 and 100 percent, it
        // is 2 of 3 and 40 points.
        return $"{earned.Length} of {all.Length} earned, {earned.Sum(static entry => entry.About.Points):N0} points";
    }

    static Widget MakeRow(Entry entry)
    {
        var (about, isEarned) = (entry.About, entry.IsEarned);
        var words = new Column(0)
        {
            Grow = 1,
            Align = Align.Stretch,
            Children =
            {
                new Text(about.Title, 38) { Align = TextAlign.Left },
                new Note(isEarned ? about.AchievedDescription : Units.Translate(about.UnachievedDescription)) { Align = TextAlign.Left },
            },
        };
        // The fixed width lines up the columns of all rows; meter, gap and text fill it exactly,
        // 170 + 14 + 86.
        var progress = new Row(14) { Width = 270, Pack = Align.End };
        if (isEarned)
            progress.Add(new Pill("Earned", Icons.Check, Palette.Green, Palette.Cream));
        else
            progress.Add([
                new Meter(entry.Percent / 100, Face.Green) { Width = 170 },
                new Text(Units.PercentDone(entry.Percent / 100), 32) { Width = 86, Align = TextAlign.Right },
            ]);
        return new Inset
        {
            Name = about.ID,
            Colour = isEarned ? Palette.Amount.WithAlpha(.6f) : Palette.PaperCell.WithAlpha(.4f),
            Padding = (24, 12),
            Align = Align.Stretch,
            Children =
            {
                new Row(22)
                {
                    new Picture(Icons.Trophy, 58) { Colour = isEarned ? Palette.Rust : Palette.CreamEdge },
                    words,
                    progress,
                    new Row(8)
                    {
                        Width = 96,
                        Pack = Align.End,
                        Children =
                        {
                            new Text($"{about.Points}", 34),
                            new Picture(Icons.Star, 32) { Colour = Palette.Gold },
                        },
                    },
                },
            },
        };
    }
}
