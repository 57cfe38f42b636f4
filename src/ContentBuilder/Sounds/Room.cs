namespace Pelmora.ContentBuilder.Sounds;

/// <summary>The echoes of a room: walls near or far, soft enough to swallow the sharp tones first.</summary>
public static class Room
{
    // Lengths without a common divisor ring without a tone of their own.
    private static readonly int[] WallFrames = [1214, 1293, 1390, 1476, 1548, 1623, 1695, 1760];
    private static readonly int[] CornerFrames = [605, 480, 371, 245];
    private const int EarsApartFrames = 25;
    private const float Softness = 0.35f;

    /// <summary>Adds the room to a sound, which gets longer by it. Size 1 is a hall, 0.2 a cupboard.</summary>
    public static Waveform In(Waveform dry, float amount, float size)
    {
        var tailSeconds = 0.3 + 2.5 * size;
        var wet = new Waveform(dry.Seconds + tailSeconds);
        Fill(dry, wet.Left, 0, size, tailSeconds);
        Fill(dry, wet.Right, EarsApartFrames, size, tailSeconds);
        wet.Scale(amount);
        wet.Add(dry);
        return wet;
    }

    private static void Fill(Waveform dry, float[] output, int apart, float size, double tailSeconds)
    {
        foreach (var frames in WallFrames)
        {
            var wall = new float[(int)((frames + apart) * (0.4f + 0.6f * size))];
            // Each wall has fallen by 60 decibels at the end of the tail.
            var echo = (float)Math.Pow(0.001, wall.Length / (tailSeconds * Engine.Audio.Sound.FramesPerSecond));
            var (at, soft) = (0, 0f);
            for (var i = 0; i < output.Length; i++)
            {
                var heard = wall[at];
                soft = heard + (soft - heard) * Softness;
                wall[at] = (i < dry.FrameCount ? (dry.Left[i] + dry.Right[i]) * 0.5f : 0) + soft * echo;
                at = (at + 1) % wall.Length;
                output[i] += heard * 0.08f;
            }
        }

        foreach (var frames in CornerFrames)
        {
            var corner = new float[frames + apart];
            for (int i = 0, at = 0; i < output.Length; i++, at = (at + 1) % corner.Length)
            {
                var heard = corner[at];
                corner[at] = output[i] + heard * 0.5f;
                output[i] = heard - output[i] * 0.5f;
            }
        }
    }
}
