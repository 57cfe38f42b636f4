/*
 * Writes fixed values into up to four animator parameters, one of each kind, whenever the state is
 * left, without asking which state comes next.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Animators;

/// <summary>Sets parameters when its state is left. What has no name is left alone.</summary>
public sealed class ResetParamOnExitBehaviour : StateBehaviour
{
    [NamesParameter] public string BoolParamName { get; set; } = "";
    /// <summary>
    /// The values start as false and 0, so naming a parameter is enough to have it cleared.
    /// </summary>
    public bool BoolParamValue { get; set; }
    [NamesParameter] public string IntParamName { get; set; } = "";
    public int IntParamValue { get; set; }
    [NamesParameter] public string FloatParamName { get; set; } = "";
    public float FloatParamValue { get; set; }
    [NamesParameter] public string TriggerParamName { get; set; } = "";

    /// <summary>False takes the trigger back.</summary>
    public bool TriggerParamValue { get; set; }

    protected override void OnStateExit(Animator animator, StateInfo state, int layer)
    {
        if (BoolParamName.Length > 0)
            animator.SetBool(BoolParamName, BoolParamValue);
        if (IntParamName.Length > 0)
            animator.SetInt(IntParamName, IntParamValue);
        if (FloatParamName.Length > 0)
            animator.SetFloat(FloatParamName, FloatParamValue);
        // The trigger has to stay last, because this return leaves the whole method: a step added
        // below would be skipped whenever no trigger is named.
        if (TriggerParamName.Length == 0)
            return;
        if (TriggerParamValue)
            animator.SetTrigger(TriggerParamName);
        else
            animator.ResetTrigger(TriggerParamName);
    }
}
