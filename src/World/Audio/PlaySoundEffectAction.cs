using Vantor.Ui;

/// Plays a sound when a sequence reaches it.
public sealed class PlaySoundEffectAction(SoundEffect effect) : AbstractRunnableAction(0)
{
    public SoundEffect Effect => effect;

    protected override void Run() => SoundManager.PlaySound(effect);
}
