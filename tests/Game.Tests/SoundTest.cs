using Vantor.Util;

namespace Halvik.Tests;

/// The game's sounds can be loaded by their names.
public abstract class SoundTest : CleanTest
{
    protected SoundTest() => BuiltInResources.Add(SoundLibrary.Find);
}
