/*
 * Checks how StepPacer turns the time of a picture into steps of a sixtieth of a second; a string
 * holds one digit per picture.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Engine.Tests.Platform;

public sealed class StepPacerTests
{
    /// <summary>
    /// At 75 Hz five pictures last four steps. The hitch of 900 milliseconds would be 54 steps but
    /// yields 4.
    /// </summary>
    [TestCase(new[] { 15.9, 17.4, 16.6, 16.7 }, "1111", TestName = "A shaky 60 Hz screen gets one step each")]
    [TestCase(new[] { 33.3, 33.4 }, "22", TestName = "Half the pictures, the same pace")]
    [TestCase(new[] { 13.33, 13.33, 13.33, 13.33 }, "0111", TestName = "A 75 Hz screen leaves out every fifth")]
    [TestCase(new[] { 900, 16.7, 16.7 }, "411", TestName = "A long hitch slows time down and leaves no debt")]
    public void Steps(double[] frameMilliseconds, string steps)
    {
        var pacer = new StepPacer();
        Assert.That(string.Concat(frameMilliseconds.Select(frame => pacer.StepsFor(frame / 1000))), Is.EqualTo(steps));
    }

    [Test]
    public void TimeThatTheStartTookIsMadeUpFor()
    {
        var pacer = new StepPacer();
        pacer.CatchUp(0.1);
        // 0.1 seconds are 6 steps on top of 5 regular ones: 4 + 4 + 1 + 1 + 1 = 11.
        Assert.That(string.Concat(Enumerable.Range(0, 5).Select(_ => pacer.StepsFor(1 / 60.0))), Is.EqualTo("44111"));
    }
}
