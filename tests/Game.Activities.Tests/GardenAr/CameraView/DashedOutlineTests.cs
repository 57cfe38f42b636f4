/*
 * Checks the dashed line that DashedOutline draws round a cut-out thing. A red disc on a
 * half-transparent shadow goes in as RGBA bytes; the test then looks at single pixels of the drawn
 * result and walks round the circle to measure the dashes.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.GardenAr.CameraView;

namespace Pelmora.Tests.GardenAr.CameraView;

public sealed class DashedOutlineTests
{
    private const int Size = 160;
    private const int Radius = 50;

    [Test]
    public void EvenDashesRunRoundAThingAndItsShadowIsLeftOut()
    {
        var pixels = new byte[Size * Size * 4];
        for (var i = 0; i < Size * Size; i++)
        {
            // Green and blue stay 0, so the disc is pure red. A green above 90 in its middle later
            // on can therefore only come from the drawing.
            var isThing = Vector2.Distance(new(i % Size, i / Size), new(Size / 2)) < Radius;
            // All the rest is shadow.
            (pixels[i * 4], pixels[i * 4 + 3]) = isThing ? ((byte)255, (byte)255) : ((byte)0, (byte)90);
        }

        var (drawn, empty, _) = new DashedOutline(Size, Size).Draw(pixels);

        Assert.That(At(Size / 2, Size / 2) is { R: > 230, G: > 90 and < 200 }, Is.True, "it is pale");
        Assert.That((At(2, 2).A, empty[(Size / 2 * Size + Size / 2) * 4 + 3]), Is.EqualTo((0, 0)));
        var dashes = Enumerable.Range(0, 720).Select(step => HasLine(step / 720f * MathF.Tau)).ToArray();
        // A dash starts where a step has line and the step before has none. Adding 719 modulo 720
        // makes step 719 the one before step 0.
        var starts = Enumerable.Range(0, 720).Where(step => dashes[step] && !dashes[(step + 719) % 720]).ToArray();
        // Steps are half a degree wide, so a spread below 12 allows less than 6 degrees between
        // the widest and the narrowest distance.
        var distances = starts.Select((start, i) => (starts[(i + 1) % starts.Length] - start + 720) % 720).ToArray();
        Assert.That(starts, Has.Length.InRange(8, 16));
        Assert.That(distances.Max() - distances.Min(), Is.LessThan(12), "none is cut short where the line ends");

        (byte R, byte G, byte A) At(int x, int y)
        {
            var first = (y * Size + x) * 4;
            return (drawn[first], drawn[first + 1], drawn[first + 3]);
        }

        bool HasLine(float angle)
        {
            // Looks along the ray from 40 to 64 pixels, since the line need not lie exactly on the
            // radius of 50.
            for (var reach = Radius - 10; reach < Radius + 15; reach++)
            {
                var (y, x) = MathF.SinCos(angle);
                if (At((int)(Size / 2 + x * reach), (int)(Size / 2 + y * reach)) is { R: < 120, G: > 150 })
                    return true;
            }

            return false;
        }
    }
}
