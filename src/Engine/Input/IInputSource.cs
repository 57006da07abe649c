namespace Vantor.Engine;

/// Fills `Pointer` and `Keys` once a frame: the real devices, or a script that moves like a hand.
public interface IInputSource
{
    void Read();
}
