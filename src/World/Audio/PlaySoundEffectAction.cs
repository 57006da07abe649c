using Vantor.Ui;

namespace Halvik;

/// <summary>Plays a sound when a sequence reaches it.</summary>
public sealed class PlaySoundEffectAction(SoundEffect effect) : AbstractRunnableAction(0)
{
    public SoundEffect Effect => effect;

    protected override void Run() => SoundManager.PlaySound(effect);
}
