/*
 * Checks how an effect fades out and goes back to its pool. The first test plays it twice from one
 * pool and looks at it three times in each round; the second asks for a fade while another is
 * under way.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.Presentation.Effects;

public sealed class SimpleEffectTests
{
    /// <summary>
    /// The looks come 0.9, 1.25 and 1.75 seconds after the spawn. That fits a fade from 1 to 1.5
    /// seconds, which is half done at the second look.
    /// </summary>
    [TestCase(0.5f, "1 0.5 gone", TestName = "It fades at the end")]
    [TestCase(0, "1 gone gone", TestName = "Without a fade it goes at once")]
    public void PooledAgainAndAgain(float fadeTime, string seen)
    {
        using var game = new HeadlessGame();
        game.Write("Puff.xml",
            $"""<Node><SimpleEffect fadeTime="{fadeTime}" /><Sprite color="FFFFFF" /><Particles perSecond="60" /></Node>""");
        var pool = new SpawnPool();
        // The second round must look like the first, so an alpha left at 0 by the first fade would
        // show here.
        for (var round = 0; round < 2; round++)
        {
            var node = pool.Spawn(Assets.Current.Find<Template>("Puff"))!;
            node.Get<SimpleEffect>().Setup(pool);
            var looks = new List<string>();
            foreach (var seconds in new[] { 0.9f, 0.35f, 0.5f })
            {
                game.Advance(seconds);
                looks.Add(node.IsActive ? $"{MathF.Round(node.Get<Sprite>().Color.A, 1)}" : "gone");
            }

            Assert.That(string.Join(' ', looks), Is.EqualTo(seen), $"round {round + 1}");
        }
    }

    [Test]
    public void FadedTwiceItDoesNotLightUpAgain()
    {
        using var game = new HeadlessGame();
        game.Write("Puff.xml", """<Node><SimpleEffect fadeTime="1" /><Sprite color="FFFFFF" /></Node>""");
        var node = game.Spawn("Puff");
        node.Get<SimpleEffect>().FadeOut(despawn: false);
        game.Advance(0.5f);
        node.Get<SimpleEffect>().FadeOut(despawn: true);
        game.Step();
        // A fade that began again from full alpha would be close to 1 after this single step.
        Assert.That(node.Get<Sprite>().Color.A, Is.EqualTo(0.5f).Within(0.05f));
    }
}
