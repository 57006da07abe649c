/*
 * Turns each content check into a test case of its own by passing its name, which the test uses to
 * find the check again, so names must be unique.
 */
using Halvik.Tools;

namespace Halvik.Tests;

/// <summary>Runs the checks of `./tool check` over the content.</summary>
public sealed class ContentTests : CleanTest
{
    public static TheoryData<string> Checks => [.. ContentCheck.All.Select(check => check.Name)];

    [Theory]
    [MemberData(nameof(Checks))]
    public void HoldsNoMistakes(string check) => Assert.Empty(ContentCheck.All.Single(known => known.Name == check).FindMistakes());

    /// <summary>
    /// An exception inside a check counts as one mistake instead of ending the run.
    /// </summary>
    [Fact]
    public void ACheckThatBreaksOffIsAMistake() =>
        Assert.Equal(1, ContentCheck.Run(new ContentCheck("breaks off", static () => throw new InvalidOperationException())));
}
