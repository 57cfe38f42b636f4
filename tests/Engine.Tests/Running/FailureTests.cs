/*
 * Checks that a component which throws is switched off with an error while the rest of the game
 * goes on. Three helpers throw the same exception from different places: an operation called by a
 * clip, the update of a state, and the shaping of a graphic's mesh. The tests set them off from
 * markup or from a frame task, run frames in PatientApp, and then read the error and what is still
 * running.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Running;

public sealed class BrokenToy : Component
{
    public void Break() => throw new InvalidOperationException("broken");
}

public sealed class BrokenMood : StateBehaviour
{
    protected override void OnStateUpdate(Animator animator, StateInfo state, int layer) =>
        throw new InvalidOperationException("broken");
}

public sealed class BrokenLook : GraphicModifier
{
    public override void ModifyMesh(GraphicMesh mesh) => throw new InvalidOperationException("broken");
}

public sealed class FailureTests
{
    private const string Moves = """
        clip shake 1 loop
        call Break at 0
        """;

    [TestCase("""<Node><BrokenToy /><ClipPlayer clips="Moves" /></Node>""", "Toy/BrokenToy",
        TestName = "An operation that a clip calls")]
    [TestCase("""<Node><Animator machine="Moods" /></Node>""", "Toy/Animator", TestName = "A behaviour of a state")]
    [TestCase("""<Node><Canvas /><Node name="Face"><Image /><BrokenLook /></Node></Node>""", "Toy/Face/BrokenLook",
        TestName = "The look of a graphic")]
    public void OnlyWhatBreaksStops(string toy, string broken)
    {
        using var app = new PatientApp();
        app.Write("Moves.clips", Moves);
        app.Write("Moods.xml", """<StateMachine><State name="Cross"><BrokenMood /></State></StateMachine>""");
        app.Write("Toy.xml", toy);
        var node = app.Spawn("Toy");
        // Several rounds are run so that the game also has to get through frames after the
        // failure. Look is needed for the graphic, whose modifier works on a mesh.
        for (var i = 0; i < 3; i++)
        {
            app.Step();
            app.Look();
        }

        app.ExpectError($"{broken} failed and is switched off: System.InvalidOperationException: broken");
        // A count of one shows that neighbours stay enabled, such as the ClipPlayer that made the
        // failing call.
        Assert.That(node.FindAll<Component>().Count(component => !component.Enabled), Is.EqualTo(1));
    }

    [Test]
    public void WhoWaitsForABrokenTaskGoesOn()
    {
        using var app = new PatientApp();
        var (toy, friend) = (new Node("Toy").Add<BrokenToy>(), new Node().Add<Worker>());
        IEnumerator<Step> Break()
        {
            // The first part of a task runs inside Run, so without this yield the exception would
            // arise there and not in app.Step.
            yield return Step.NextFrame;
            toy.Break();
        }

        IEnumerator<Step> Wait(FrameTask other)
        {
            yield return Step.After(other);
        }

        var waiting = friend.Run(Wait(toy.Run(Break())));
        app.Step();

        app.ExpectError("Toy/BrokenToy failed");
        Assert.That(waiting.Running, Is.False);
    }

    /// <summary>Goes on after a failure, as the game does for a child.</summary>
    private sealed class PatientApp() : DrawingApp(
        new() { DataFolder = "", Assemblies = [typeof(FailureTests).Assembly] }, 160, 100);
}
