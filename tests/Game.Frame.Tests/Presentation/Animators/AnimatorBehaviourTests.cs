/*
 * Drives a state machine from its first state to its second and checks the behaviours attached to
 * the first. Clips, machine and node are written as text, then spawned. The animator raises
 * numbered events, which AnimationEventHandler passes on as OnEvent, OnEvent2 and OnEvent3.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Tests.Presentation.Animators;

public sealed class AnimatorBehaviourTests
{
    [Test]
    public void StatesTellTheSceneAndTidyUp()
    {
        using var game = new HeadlessGame();
        game.Write("Moves.clips", "clip dance 1 loop\n  head y 1\nclip rest 1 loop\n  head y 0\n");
        game.Write("Life.xml", """
            <StateMachine clips="Moves">
              <Bool name="Tired" /> <Int name="Step" /> <Float name="Speed" value="1" />
              <State name="Dance" clip="dance"><To state="Rest" when="Tired" fade="0" />
                <AnimatorEventHandler onEnterAnimEventIndex="1" onUpdateAnimEventIndex="2" onUpdateAnimEventPerc="50"
                  onExitAnimEventIndex="3" />
                <AnimatorStateMachineRandInt paramName="Step" minMaxValue="4 4" />
                <ResetParamOnExitBehaviour floatParamName="Speed" floatParamValue="0.5" />
                <ClearBoolParamOnExit boolParam="Tired" />
              </State>
              <State name="Rest" clip="rest" />
            </StateMachine>
            """);
        game.Write("Pet.xml", """<Node><Animator machine="Life" /><AnimationEventHandler /><Node name="head" /></Node>""");
        var animator = game.Spawn("Pet").Get<Animator>();
        var events = animator.Node.Get<AnimationEventHandler>();
        var told = "";
        // Listeners are added after Spawn and still hear "begin", so the state is entered only
        // once time runs.
        events.OnEvent.Add(() => told += "begin ");
        events.OnEvent2.Add(() => told += "half ");
        events.OnEvent3.Add(() => told += "end");

        // The clip lasts 1 s and loops, so 2.9 s pass the 50 percent mark at 0.5, 1.5 and 2.5:
        // three times "half".
        game.Advance(2.9f);
        animator.SetBool("Tired", true);
        game.Advance(1);

        // Leaving the state sets Speed to 0.5 and clears Tired, the very flag that caused the
        // change. The range from 4 to 4 makes the random Step predictable.
        Assert.That(told, Is.EqualTo("begin half half half end"));
        Assert.That((animator.GetInt("Step"), animator.GetFloat("Speed"), animator.GetBool("Tired")),
            Is.EqualTo((4, 0.5f, false)));
    }
}
