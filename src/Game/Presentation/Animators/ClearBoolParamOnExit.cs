using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Animators;

/// <summary>Takes a wish back when its state is left for another one.</summary>
public sealed class ClearBoolParamOnExit : StateBehaviour
{
    [NamesParameter] public required string BoolParam { get; set; }

    protected override void OnStateExit(Animator animator, StateInfo state, int layer)
    {
        if (animator.NextState(layer).FullPathId != state.FullPathId)
            animator.SetBool(BoolParam, false);
    }
}
