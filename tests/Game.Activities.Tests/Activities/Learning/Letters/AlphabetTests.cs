/*
 * Checks letter shapes on their own, spawned in a headless game without visiting a location. One
 * test paints along a character's own stroke points and reads the fill state a third of the way
 * through and at the end. The other follows the animated guide of a T through the line that its
 * strokes draw. Both configure the letter or its stroke before they call Setup.
 */
using System.Numerics;
using Pelmora.Activities.Learning.Letters;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;

namespace Pelmora.Tests.Activities.Learning.Letters;

public sealed class AlphabetTests
{
    [Test]
    public void FollowingItsGuideFinishesEveryCharacterAndItsBeginningDoesNot()
    {
        using var game = new HeadlessGame(320, 200);
        foreach (var character in "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789")
        {
            var letter = game.Spawn($"Letter_{character}").Get<LettersObject>();
            (letter.Node.LocalScale, letter.FillCompletionPercent) = (new(0.9f), 0.85f);
            letter.Setup(Texture.White, new());
            game.Step();
            var way = letter.StepPaths.SelectMany(path => path.PathPoints)
                .Select(point => letter.Node.ToWorld(point).AsVector2()).ToList();
            // The early state is read before the whole way is painted, because marks add up on the
            // same letter. With 30 points, the first 10 must not reach the 0.85 share.
            way[..(way.Count / 3)].ForEach(letter.MarkAreaComplete);
            var isEarly = letter.IsFillComplete;
            way.ForEach(letter.MarkAreaComplete);
            Assert.That((letter.Letter, isEarly, letter.IsFillComplete), Is.EqualTo(($"{character}", false, true)));
            letter.Node.Destroy();
        }
    }

    [TestCase(1, 1f, TestName = "A stroke grows, holds, and hands over to the next")]
    [TestCase(2, 0f, TestName = "One without time to grow is there at once")]
    public void Guide(float timeScale, float growthSeconds)
    {
        using var game = new HeadlessGame(320, 200);
        var letter = game.Spawn("Letter_T").Get<LettersObject>();
        var (stem, bar) = (letter.StepPaths[0], letter.StepPaths[1]);
        stem.AnimateTimeScale = timeScale;
        letter.Setup(Texture.White, new());
        game.Advance(0.5f);
        Assert.That(TipOf(stem)?.Y, Is.EqualTo(growthSeconds > 0 ? 0 : -290).Within(45));
        game.Advance(growthSeconds + 0.3f);
        // By now 1.8 seconds have passed at normal speed, or 0.8 at double. The stem still shows
        // its full length and the bar has drawn nothing.
        Assert.That((TipOf(stem)?.Y < -260, TipOf(bar)), Is.EqualTo((true, (Vector3?)null)));
        game.Advance(0.5f);
        Assert.That((TipOf(stem), TipOf(bar) != null), Is.EqualTo(((Vector3?)null, true)));

        // Gives null for a stroke whose line is absent, disabled or without points, so null means
        // that nothing shows.
        static Vector3? TipOf(BezierPathDisplay stroke) =>
            stroke.Node.FindInChildren<Line>() is { Enabled: true, Points: [.., var tip] } ? tip : null;
    }
}
