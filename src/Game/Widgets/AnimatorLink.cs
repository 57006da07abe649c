using Vantor.Engine;

namespace Halvik;

/// <summary>Lets a button or a clip's event fire a trigger of another object's animator.</summary>
public sealed class AnimatorLink : Component
{
    public Animator? LinkedAnimator { get; set; }

    public void SetTrigger(string trigger) => LinkedAnimator.OrNull()?.SetTrigger(trigger);
}
