/*
 * Checks that a recording is accepted only for the very words in its title, even when the new line
 * is merely the beginning of the old one.
 */
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Tests.Sounds;

public sealed class SpeechBuilderTests
{
    [Test]
    public void ALineThatWasMadeShorterIsRecordedAgain()
    {
        using var workshop = new Workshop();
        // The tag is preceded by its length in four bytes, lowest first: 16 for title=Hello you!
        workshop.Write("Hello.opus", "\u0010\0\0\0title=Hello you!");
        Assert.That(workshop.Build("Greetings.lines", "Hello  Hello you!"), Has.Count.EqualTo(1));
        Assert.That(() => workshop.Build("Greetings.lines", "Hello  Hello"),
            Throws.TypeOf<ContentException>().With.Message.Contains("tools/speak"));
    }
}
