/*
 * Draws one sheet with a red and a blue picture for each of twelve wipes and counts which colour
 * the pixels show at the start, middle and end of the transition.
 */
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.Engagement.News;

public sealed class NewsBillboardTests
{
    [Test]
    public void EachWayToWipeGoesFromOnePictureToTheOther([Range(0, 11)] int way)
    {
        using var game = new HeadlessGame(160, 100);
        game.Write("Scene.xml", """
            <Node>
              <Node position="0 0 -10"><Camera isOrthographic="true" size="0.5" background="000000" /></Node>
              <Node name="Sheet"><Sprite picture="NewsSheet" size="1.6 1" materials="NewsScreen" /></Node>
            </Node>
            """);
        var screen = game.Spawn("Scene").FindNode("Sheet")!.Get<Sprite>().OwnMaterials()[0];
        screen.Set("_TextureA", Texture.FromPixels(1, 1, [255, 0, 0, 255]));
        screen.Set("_TextureB", Texture.FromPixels(1, 1, [0, 0, 255, 255]));
        screen.Set("_Frame", (float)way);

        // The transition counts down: 1 shows only the first, red picture and 0 only the second.
        Assert.That((ShareOfFirst(1), ShareOfFirst(0)), Is.EqualTo((1f, 0f)));
        Assert.That(ShareOfFirst(0.5f), Is.InRange(0.25f, 0.75f));

        float ShareOfFirst(float transition)
        {
            screen.Set("_Transition", transition);
            // Dark pixels are left out of the share. Were nothing bright drawn, 0 / 0 would give
            // NaN and fail the checks.
            var pixels = game.Look().GetPixels().Chunk(4).Where(pixel => pixel[0] + pixel[2] > 100).ToList();
            return pixels.Count(pixel => pixel[0] > pixel[2]) / (float)pixels.Count;
        }
    }
}
