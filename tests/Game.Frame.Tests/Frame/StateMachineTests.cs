/*
 * Checks the order of callbacks in a state machine over an enum, and what it does with calls that
 * come too early or name a state that was not created.
 */
namespace Pelmora.Tests.Frame;

public sealed class StateMachineTests
{
    private enum Door
    {
        Shut,
        Open,
        Locked,
    }

    [Test]
    public void ChangesRunExitThenEnter()
    {
        using var app = new HeadlessApp();
        var heard = new List<string>();
        var door = new EnumStates<Door>("Door");
        door.CreateStates([Door.Shut, Door.Open]);
        door.GetState(Door.Shut).OnEnter = () => heard.Add("clack");
        door.GetState(Door.Shut).OnExit = () => heard.Add("creak");
        door.GetState(Door.Shut).AddLinkTo(Door.Open, () => heard.Add("swing"));

        // Setting a state before Begin is complained about. Together with Begin this yields "clack
        // creak clack", so Shut is entered twice; opening then adds "creak swing", the exit before
        // the link.
        door.SetState(Door.Shut);
        door.Begin(Door.Shut);
        door.SetState(Door.Open);
        // Locked was not among the created states, so it is reported, and the current and last
        // state stay as they were.
        door.SetState(Door.Locked);

        Assert.That(string.Join(' ', heard), Is.EqualTo("clack creak clack creak swing"));
        Assert.That((door.CurrentState, door.LastState), Is.EqualTo((Door.Open, Door.Shut)));
        Assert.That(app.TakeComplaints(),
            Is.EqualTo(["Door: You must call Begin() first.", "You are attempting to set an invalid state: Locked"]));
    }
}
