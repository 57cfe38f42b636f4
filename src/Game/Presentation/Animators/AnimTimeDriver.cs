using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Animators;

/// <summary>Lets a parameter say which moment of a state is shown, instead of time.</summary>
public sealed class AnimTimeDriver : StateBehaviour
{
    [NamesParameter] public required string ParamName { get; set; }

    /// <summary>The values of the parameter that stand for the two ends of <see cref="AnimRange"/>.</summary>
    public Vector2 ParamRange { get; set; } = new(0, 1);

    /// <summary>In loops of the state.</summary>
    public Vector2 AnimRange { get; set; } = new(0, 1);

    protected override void OnStateUpdate(Animator animator, StateInfo state, int layer)
    {
        var share = MathUtils.RemapValue(animator.GetFloat(ParamName), ParamRange.X, ParamRange.Y, 0, 1);
        animator.Play(state.FullPathId, layer, float.Lerp(AnimRange.X, AnimRange.Y, Math.Clamp(share, 0, 1)));
    }
}
