/*
 * Checks the calendar of shark attacks, which is computed from the date alone, and the reading of
 * attack dates from the catalogue. Weeks run from Sunday to Saturday, and the last attack of a
 * week fills its Saturday.
 */
using Vantor.Engine;

namespace Halvik.Tests.Progress;

public class SharkTests : CleanTest
{
    /// <summary>A Sunday, with which the week of the shark begins.</summary>
    static readonly DateTime Sunday = new(2026, 12, 27);

    [Fact]
    public void EveryWeekHasASaturdayAndTwoOtherDays()
    {
        var calendar = new SharkCalendar();
        for (var week = 0; week < 60; week++)
        {
            var sunday = Sunday.AddDays(7 * week);
            // Fifty hours after Sunday's start is Tuesday at 2:00, so the calendar has to find the
            // beginning of the week by itself. Sixty weeks lead across the turn of a year more
            // than once.
            var attacks = calendar.GetSharkAttacksInWeek(sunday.AddHours(50));
            Assert.Equal(3, attacks.Select(attack => attack.Start.DayOfWeek).Distinct().Count());
            Assert.Equal((sunday.AddDays(6), sunday.AddDays(7)), (attacks[^1].Start, attacks[^1].End));
            Assert.All(
                attacks,
                attack =>
                {
                    Assert.InRange(attack.LocationIndex, 0, 2);
                    Assert.True(attack.End <= attack.Start.Date.AddDays(1));
                }
            );
        }
    }

    [Fact]
    public void EveryDeviceMeetsTheSharkAtTheSameHours()
    {
        var here = new SharkCalendar().GetSharkAttacksInWeek(Sunday);
        // Seeding the shared random numbers must not change the result, and neither must another
        // moment of the same week, here late on Saturday.
        GlobalRandom.SeedEverything(77);
        Assert.Equal(here, new SharkCalendar().GetSharkAttacksInWeek(Sunday.AddDays(6.9)));
    }

    [Fact]
    public void AnAttackBeginsWithItsStartAndIsOverAtItsEnd()
    {
        var calendar = new SharkCalendar();
        var saturday = calendar.GetSharkAttacksInWeek(Sunday)[^1];
        Assert.Equal(saturday.LocationIndex, calendar.GetLocation(saturday.Start));
        Assert.Equal(saturday.LocationIndex, calendar.GetLocation(saturday.End.AddSeconds(-1)));
        // Saturday's end is already the next week, so the search must go on beyond the current
        // one.
        Assert.Equal(calendar.GetSharkAttacksInWeek(saturday.End)[0], calendar.GetNextAttack(saturday.End.AddSeconds(-1)));
    }

    /// <summary>
    /// A date alone gives -1, no location. With hours, the start must come before the end and the
    /// location must be 0 to 2; otherwise Parse returns null.
    /// </summary>
    [Theory]
    [InlineData("2026-12-29", -1)]
    [InlineData("2026-12-29;6:00;18:00;2", 2)]
    [InlineData("2026-12-29;18:00;6:00;2", null)]
    [InlineData("2026-12-29;6:00;18:00;3", null)]
    [InlineData("some day", null)]
    [InlineData("", null)]
    public void TheCatalogueCanSetDates(string text, int? location) => Assert.Equal(location, SharkAttackInfo.Parse(text)?.LocationIndex);
}
