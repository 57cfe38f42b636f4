using Pelmora.Engine.Animation;

namespace Pelmora.World.Characters;

/// <summary>Gives the animator at its node another state machine for a while, such as one full of dances.</summary>
public sealed class RuntimeAnimatorControllerOverrider : Component
{
    private OnceSettable<StateMachine?> _originalRuntimeAnimatorControllerValue;

    public Animator Override(StateMachine machine)
    {
        var animator = Node.Get<Animator>();
        _originalRuntimeAnimatorControllerValue.Set(animator.Machine);
        animator.Machine = machine;
        return animator;
    }

    /// <summary>Brings back the very first machine, and goes.</summary>
    public void Restore()
    {
        if (_originalRuntimeAnimatorControllerValue.TryGet(out var machine))
            Node.Get<Animator>().Machine = machine;
        Destroy();
    }
}
