/*
 * Sends EventData through JSON and back, then validates it, to check that events return as their
 * own types and that an outdated one is gone.
 */
using Vantor.Events;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class PromotionTests : CleanTest
{
    sealed class Kind(string name) : EventDisplayInfo(name);

    sealed class Catch() : EventChallengeCondition("catch");

    [Fact]
    public void Events_are_read_back_by_their_kinds_and_old_ones_are_dropped()
    {
        // JSON holds only the name of a kind, so both factories must know the names before
        // anything is read back.
        EventDisplayInfo.Factory.RegisterType("poster", static _ => new Kind("poster"));
        EventChallengeCondition.Factory.RegisterType("catch", static _ => new Catch());
        var data = new EventData { CurrentEventID = "old" };
        data.AddEvent(new Event { EventID = "old", DisplayInfo = new Kind("poster") });
        // The id cup is added twice, first with a completed count and then with the details. One
        // ChallengeEvent must remain that still counts as completed.
        data.AddEvent(new Event { EventID = "cup", CompletedCount = 1 });
        data.AddEvent(
            new ChallengeEvent
            {
                EventID = "cup",
                DisplayInfo = new Kind("poster"),
                ChallengeConditions = [new Catch()],
                DisplayConditions = new()
                {
                    StartDate = GameTime.Now.AddMinutes(30),
                    EndDate = GameTime.Now.AddDays(1),
                    Duration = TimeSpan.FromHours(1),
                },
            }
        );
        var read = ReflectionDeserializer.DeserializeFromJSON<EventData>(ReflectionSerializer.SerializeToJSON(data))!;
        Assert.True(read.Validate());
        var cup = Assert.IsType<ChallengeEvent>(Assert.Single(read.Events).Value);
        Assert.IsType<Catch>(Assert.Single(cup.ChallengeConditions));
        // The current id pointed to the dropped event and is cleared with it.
        Assert.Equal((true, true, null), (cup.IsCompleted, cup.DisplayConditions.CanShow, read.CurrentEventID));
        // An id with path parts gets no image path, so it cannot lead out of the folder.
        Assert.Null(new Event { EventID = "../Main" }.CachedImagePath);
    }
}
