using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Dance;

/// <summary>Lets a dance begin at the moment of its cycle that the music is at.</summary>
public sealed class PetDanceTimeDriver : StateBehaviour
{
    private const float FadeShare = 0.1f;

    [NamesParameter] public required string ParamName { get; set; }

    /// <summary>The values of the parameter that stand for the two ends of <see cref="AnimRange"/>.</summary>
    public Vector2 ParamRange { get; set; } = new(0, 1);

    /// <summary>In loops of the state.</summary>
    public Vector2 AnimRange { get; set; } = new(0, 1);

    protected override void OnStateEnter(Animator animator, StateInfo state, int layer)
    {
        // Its own fade enters the state once more, as a change from no state in particular.
        if (animator.IsChanging(layer) && !animator.IsChangeFromAny(layer))
            SetAnimTime(animator, state, layer);
    }

    private void SetAnimTime(Animator animator, StateInfo state, int layer)
    {
        var share = ParamRange.X == ParamRange.Y
            ? 0
            : MathUtils.RemapValue(animator.GetFloat(ParamName), ParamRange.X, ParamRange.Y, 0, 1);
        animator.CrossFade(state.FullPathId, FadeShare, layer, float.Lerp(AnimRange.X, AnimRange.Y, Math.Clamp(share, 0, 1)));
    }
}
