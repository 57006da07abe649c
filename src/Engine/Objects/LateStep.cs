namespace Vantor.Engine;

/// <summary>
/// The late updates of a frame, from first to last. Each step sees where the ones before it have put things. A class names its step
/// with `LateOrder`; within a step the objects run in the order in which they came to life.
/// </summary>
public enum LateStep
{
    /// <summary>How large and at which angle a body is shown.</summary>
    Staging,

    /// <summary>Bodies move and are animated.</summary>
    Bodies,

    /// <summary>Things that a body holds follow it.</summary>
    HeldThings,

    /// <summary>The player's hand answers to what the bodies did.</summary>
    Hands,

    /// <summary>Lines are drawn tight between hands, things and bodies.</summary>
    Lines,

    /// <summary>Things that hang on a line move.</summary>
    ThingsOnLines,

    /// <summary>Cameras, and every class that names no step.</summary>
    Usual,

    /// <summary>Trails take up where their objects have come to.</summary>
    Trails,

    /// <summary>Cameras that have found their place are shaken.</summary>
    CameraShake,

    /// <summary>Things that depend on the camera's place follow it.</summary>
    Surroundings,

    /// <summary>Developer windows show the values that the frame ends with.</summary>
    DeveloperWindows,
}

/// <summary>Puts a class into a step of the late updates.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LateOrderAttribute(LateStep step) : Attribute
{
    public LateStep Step => step;
}
