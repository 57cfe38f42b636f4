/*
 * Eases from 0 to 10 at one progress per case, within 0.001. Progress beyond the end is not
 * treated alike: at 1.5 Linear stays at 10, while EaseInQuad goes on to 10 x 1.5 x 1.5 = 22.5.
 * EaseInExpo at 0 gives 10 / 1024, not 0.
 */
namespace Pelmora.Tests.Frame;

public sealed class EasingTests
{
    [TestCase(EaseType.Linear, 1.5f, 10)]
    [TestCase(EaseType.EaseInQuad, 1.5f, 22.5f)]
    [TestCase(EaseType.EaseOutCubic, 0.5f, 8.75f)]
    [TestCase(EaseType.EaseInOutQuart, 0.25f, 0.3125f)]
    [TestCase(EaseType.EaseInOutSine, 0.5f, 5)]
    [TestCase(EaseType.EaseInExpo, 0, 0.009765625f)]
    [TestCase(EaseType.EaseInOutExpo, 0.75f, 9.84375f)]
    [TestCase(EaseType.EaseOutCirc, 0.2f, 6)]
    [TestCase(EaseType.EaseOutBounce, 0.5f, 7.65625f)]
    [TestCase(EaseType.EaseOutBounce, 1, 10)]
    [TestCase(EaseType.EaseOutBack, 0.58f, 11)]
    [TestCase(EaseType.EaseInOutBack, 0.25f, -0.9968f)]
    [TestCase(EaseType.EaseOutElastic, 0.1f, 12.5f)]
    [TestCase(EaseType.EaseInElastic, 1, 10)]
    public void FromNoughtToTen(EaseType type, float progress, float value) =>
        Assert.That(Easing.Ease(type, 0, 10, progress), Is.EqualTo(value).Within(0.001f));
}
