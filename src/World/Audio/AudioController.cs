using Vantor.Engine;

/// Remembers what kind of sound a pooled source played last.
public sealed class AudioController : Component
{
    public SoundCategory Category { get; set; }
}
