using Vantor.Config.File;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class CompatibilityTests : CleanTest
{
    [Theory]
    [InlineData("", true)]
    [InlineData(":", true)]
    [InlineData("a:", false)]
    [InlineData("ai:", false)]
    [InlineData("i:10000-", true)]
    [InlineData("10700", true)]
    [InlineData("10600", false)]
    [InlineData("10500-", true)]
    [InlineData("10800-", false)]
    [InlineData("-10700", true)]
    [InlineData("10500-10600", false)]
    [InlineData("x-10800", false)]
    [InlineData("10500-y", false)]
    [InlineData("1-99999-20000", true)]
    public void RulesNamePlatformsAndVersions(string rule, bool holds) => Assert.Equal(holds, Compatibility.CheckCompatibility(rule));

    [Fact]
    public void WhatDoesNotApplyIsRemovedAtEveryLevel()
    {
        var root = Json.ParseObject(
            """
            {"list": [{"id": 1}, {"id": 2, "compatibility": "a:"}, {"id": 3, "compatibility": "10800-"}, {"id": 4}],
             "branch": {"gone": {"compatibility": 10600}, "kept": {"deep": [[{"compatibility": "a:"}]]}}}
            """
        )!;
        Assert.False(Compatibility.RemoveIncompatibleDictionaries(root));
        Assert.Equal("""{"list":[{"id":1},{"id":4}],"branch":{"kept":{"deep":[[]]}}}""", root.ToJson());
    }
}
