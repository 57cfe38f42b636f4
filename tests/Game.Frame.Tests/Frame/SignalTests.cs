/*
 * Checks who hears a signal, in which order and how often, by letting handlers write words into
 * one list. Leave and Invite change the listeners of the very signal that is calling them, which
 * shows when such changes take effect.
 */
namespace Pelmora.Tests.Frame;

public sealed class SignalTests
{
    private readonly List<string> _heard = [];

    [Test]
    public void HandlersHearInOrderAndChangesCountFromTheNextTime()
    {
        using var app = new HeadlessApp();
        Signal.AddListener(SignalType.Undo, Leave);
        Signal.AddListener(SignalType.Undo, Invite);
        Signal.Send(SignalType.Undo);
        // The first round gives "leave invite": Leave removes itself, and Late, added during the
        // round, is not called yet. The second gives "invite late".
        Signal.Send(SignalType.Undo);

        Assert.That(string.Join(' ', _heard), Is.EqualTo("leave invite invite late"));
    }

    [Test]
    public void OneNameWithOtherArgumentsIsAnotherSignal()
    {
        using var app = new HeadlessApp();
        Signal.AddListener(new SignalType<string>("Chosen"), _heard.Add);
        Signal.AddListener(new SignalType("Chosen"), Late);
        // The type of the argument is part of a signal's identity, so the handler without
        // arguments stays silent although the name is the same.
        Signal.Send(new SignalType<string>("Chosen"), "Momo");

        Assert.That(_heard, Is.EqualTo(["Momo"]));
    }

    [TestCase(true, "late")]
    [TestCase(false, "late late")]
    public void SameHandlerTwice(bool safe, string heard)
    {
        using var app = new HeadlessApp();
        Signal.AddListener(SignalType.Redo, Late);
        // With safe set, the second registration is dropped with a warning; without it, both count
        // and one send calls Late twice.
        Signal.AddListener(SignalType.Redo, Late, safe);
        Signal.Send(SignalType.Redo);

        Assert.That(string.Join(' ', _heard), Is.EqualTo(heard));
        if (safe)
            app.ExpectWarning("register the same signal Listener twice: Redo-Late");
    }

    [SetUp]
    public void Forget() => _heard.Clear();

    private void Late() => _heard.Add("late");

    private void Leave()
    {
        _heard.Add("leave");
        Signal.RemoveListener(SignalType.Undo, Leave);
    }

    private void Invite()
    {
        _heard.Add("invite");
        // The count is 2 in the first round and 3 in the second, so Late is added once.
        if (_heard.Count == 2)
            Signal.AddListener(SignalType.Undo, Late);
    }
}
