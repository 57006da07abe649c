using Vantor.Engine;

namespace Halvik;

/// <summary>Remembers what kind of sound a pooled source played last.</summary>
public sealed class AudioController : Component
{
    public SoundCategory Category { get; set; }
}
