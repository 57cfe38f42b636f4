using Pelmora.Engine.Animation;

namespace Pelmora.World.Characters;

/// <summary>Asks for a little variation, once, when its state has gone on for a while.</summary>
public sealed class IdleBreakTrigger : StateBehaviour
{
    private float _idleBreakWait;
    private double _startTime;

    [NamesParameter]
    public string IdleBreakTriggerParam { get; set; } = "";

    /// <summary>Is told which variation.</summary>
    [NamesParameter]
    public string IdleBreakIndexParam { get; set; } = "";

    /// <summary>The least and the most seconds.</summary>
    public Vector2 IdleBreakWaitRange { get; set; }

    /// <summary>The first and the last variation.</summary>
    public Vector2 IdleBreakIndexRange { get; set; }

    protected override void OnStateEnter(Animator animator, StateInfo state, int layer)
    {
        animator.ResetTrigger(IdleBreakTriggerParam);
        _idleBreakWait = App.Current.Get<Chance>().Range(IdleBreakWaitRange.X, IdleBreakWaitRange.Y);
        _startTime = App.Current.Clock.Seconds;
    }

    protected override void OnStateUpdate(Animator animator, StateInfo state, int layer)
    {
        if (_idleBreakWait <= 0 || App.Current.Clock.Seconds <= _startTime + _idleBreakWait)
            return;
        animator.SetInt(IdleBreakIndexParam,
            App.Current.Get<Chance>().Range((int)IdleBreakIndexRange.X, (int)IdleBreakIndexRange.Y + 1));
        animator.SetTrigger(IdleBreakTriggerParam);
        _idleBreakWait = 0;
    }
}
