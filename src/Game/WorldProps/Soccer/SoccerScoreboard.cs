using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Soccer;

/// <summary>Jumps at a goal, and throws confetti on the side that has scored.</summary>
public sealed class SoccerScoreboard : Component
{
    /// <summary>Has the trigger "Goal".</summary>
    public required Animator Animator { get; set; }
    public required Particles GoalLeftEffect { get; set; }
    public required Particles GoalRightEffect { get; set; }

    /// <summary>Set in a scene, each shows its celebration once, for whoever works on it.</summary>
    public bool TestGoalLeft { get; set; }
    public bool TestGoalRight { get; set; }

    public void GoalLeft() => Celebrate(GoalLeftEffect);
    public void GoalRight() => Celebrate(GoalRightEffect);

    protected override void Update()
    {
        if (TestGoalLeft)
            GoalLeft();
        if (TestGoalRight)
            GoalRight();
        TestGoalLeft = TestGoalRight = false;
    }

    private void Celebrate(Particles effect)
    {
        Animator.SetTrigger("Goal");
        effect.Play();
    }
}
