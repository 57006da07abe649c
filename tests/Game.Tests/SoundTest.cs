using Vantor.Util;

namespace Halvik.Tests;

/// <summary>The game's sounds can be loaded by their names.</summary>
public abstract class SoundTest : CleanTest
{
    protected SoundTest() => BuiltInResources.Add(SoundLibrary.Find);
}
