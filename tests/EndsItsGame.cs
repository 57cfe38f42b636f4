using NUnit.Framework.Interfaces;
using Pelmora.Engine.Running;

[assembly: Pelmora.Testing.EndsItsGame]

namespace Pelmora.Testing;

/// <summary>
/// Fails a test that leaves its game running: errors in the log are told only when it ends. A game that was there before the
/// test belongs to its whole class.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class EndsItsGameAttribute : Attribute, ITestAction
{
    private bool _wasRunning;

    public ActionTargets Targets => ActionTargets.Test;

    public void BeforeTest(ITest test) => _wasRunning = App.IsRunning;

    public void AfterTest(ITest test)
    {
        if (_wasRunning || !App.IsRunning)
            return;
        App.Current.Dispose();
        if (TestContext.CurrentContext.Result.Outcome.Status == TestStatus.Passed)
            Assert.Fail($"{test.Name} does not end its game: begin it with 'using var', or dispose of it in a [TearDown].");
    }
}
