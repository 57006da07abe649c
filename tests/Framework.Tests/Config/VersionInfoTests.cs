/*
 * Puts a text with a version field into the persistent scene and checks after one step what label
 * the field wrote.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public sealed class VersionInfoTests : CleanTest
{
    [Fact]
    public void TheLabelTellsTheBuild()
    {
        var label = new Text { Components = { new VersionInfoTextField() } };
        Scenes.Persistent.Add(label);
        World.Step();
        Assert.Equal("Version 1.7.0 google (Build 2262)", label.Value);
    }
}
