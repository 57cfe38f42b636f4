namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Finds the room around whoever or whatever is photographed, so that it is drawn with a lighter hand: it has the colours that
/// are seen at the sides and above.
/// </summary>
internal sealed class PhotoRoom
{
    public const int Width = 64;
    public const int Height = 48;
    private const int Tones = 10;
    private const int Smoothings = 20;
    private const int Rounds = 3;

    /// <summary>How different neighbours are that hardly belong together.</summary>
    private const float Edge = 0.08f;

    /// <summary>A colour with a smaller share of the picture says little: it may be that of a sun in a drawing.</summary>
    private const float Rare = 0.006f;

    /// <summary>What differs less than this has one colour everywhere, such as the paper of a drawing.</summary>
    private const float LeastDifference = 0.13f;

    /// <summary>How much colours count beside places, for each difference and at most.</summary>
    private const float Trust = 16;
    private const float MostTrust = 1.9f;

    /// <summary>How surely each place shows the subject of a photo that stands in the middle, or a little to one side.</summary>
    private static readonly float[][] Usual = [.. new[] { 0, -0.12f, 0.12f, -0.24f, 0.24f }.Select(UsualBeside)];

    private readonly byte[] _pixels = new byte[Width * Height * 4];
    private float[] _usual = Usual[0];

    /// <summary>Red tells how surely something is only the room.</summary>
    public Texture Texture { get; } = Texture.Create(Width, Height);

    /// <param name="photo">r, g, b, a bytes</param>
    public void Find(byte[] photo)
    {
        var colors = new Vector3[Width * Height];
        for (var i = 0; i < colors.Length; i++)
            colors[i] = new Vector3(photo[i * 4], photo[i * 4 + 1], photo[i * 4 + 2]) / byte.MaxValue;
        var (across, along) = (TiesOver(1, colors), TiesOver(Width, colors));
        _usual = Usual.MaxBy(usual =>
        {
            // A wall has few colours, and who stands before it has many.
            var (inSubject, inRoom, difference) = Compare(colors, usual);
            var (few, many) = (inSubject.Sum(share => share * share), inRoom.Sum(share => share * share));
            // A child on its way from one side to the other makes nothing flicker.
            return (usual == _usual ? 1.15f : 1) * difference * many / (few + many);
        })!;
        var (subject, smooth) = (_usual, new float[colors.Length]);
        for (var round = 0; round < Rounds; round++)
        {
            subject = JudgeByColor(colors, _usual, subject);
            for (var i = 0; i < Smoothings; i++)
            {
                Smooth(subject, smooth, across, along);
                (subject, smooth) = (smooth, subject);
            }
        }

        for (var i = 0; i < subject.Length; i++)
        {
            // An outline lies half in the room, and belongs to what it surrounds.
            var most = subject[i];
            foreach (var near in (ReadOnlySpan<int>)[-Width, -1, 1, Width])
                most = Math.Max(most, (subject[i] + subject[Math.Clamp(i + near, 0, subject.Length - 1)]) / 2);
            (_pixels[i * 4], _pixels[i * 4 + 3]) = ((byte)(byte.MaxValue * (1 - most)), byte.MaxValue);
        }

        Texture.SetPixels(_pixels);
    }

    private static float[] UsualBeside(float middle)
    {
        var usual = new float[Width * Height];
        for (var i = 0; i < usual.Length; i++)
        {
            var (x, y) = ((i % Width + 0.5f) / Width - 0.5f - middle, (i / Width + 0.5f) / Height);
            var outside = Math.Max(MathF.Abs(x) - float.Lerp(0.44f, 0.12f, y), y - 0.93f);
            usual[i] = 0.3f + 0.6f / (1 + MathF.Exp(20 * outside));
        }

        return usual;
    }

    private static int BinOf(Vector3 color)
    {
        var tones = Vector3.Min(color * Tones, new(Tones - 1));
        return ((int)tones.X * Tones + (int)tones.Y) * Tones + (int)tones.Z;
    }

    /// <summary>Which colours the subject has, and which the room, in shares of each, and how much those differ.</summary>
    private static (float[] Subject, float[] Room, float Difference) Compare(Vector3[] colors, float[] subject)
    {
        var (inSubject, inRoom) = (new float[Tones * Tones * Tones], new float[Tones * Tones * Tones]);
        var all = subject.Sum();
        for (var i = 0; i < colors.Length; i++)
        {
            inSubject[BinOf(colors[i])] += subject[i] / all;
            inRoom[BinOf(colors[i])] += (1 - subject[i]) / (colors.Length - all);
        }

        Spread(inSubject);
        Spread(inRoom);
        return (inSubject, inRoom, inSubject.Zip(inRoom, (one, other) => MathF.Abs(one - other)).Sum() / 2);
    }

    private static float[] JudgeByColor(Vector3[] colors, float[] usual, float[] subject)
    {
        var (inSubject, inRoom, difference) = Compare(colors, subject);
        var trust = Math.Clamp(Trust * (difference - LeastDifference), 0, MostTrust);
        return [.. colors.Select((color, i) =>
        {
            var likelier = (inSubject[BinOf(color)] + Rare) / (inRoom[BinOf(color)] + Rare);
            var odds = usual[i] / (1 - usual[i]) * MathF.Pow(likelier, trust);
            return odds / (1 + odds);
        })];
    }

    /// <summary>Colours that are alike count for each other.</summary>
    private static void Spread(float[] bins)
    {
        foreach (var step in (int[])[1, Tones, Tones * Tones])
        {
            var old = bins.ToArray();
            for (var i = 0; i < bins.Length; i++)
            {
                var tone = i / step % Tones;
                bins[i] = (2 * old[i] + (tone > 0 ? old[i - step] : 0) + (tone < Tones - 1 ? old[i + step] : 0)) / 4;
            }
        }
    }

    /// <summary>How much each place has in common with the one that many further on.</summary>
    private static float[] TiesOver(int step, Vector3[] colors) =>
    [
        .. colors.Select((color, i) => i + step < colors.Length && (step > 1 || (i + 1) % Width > 0)
            ? MathF.Exp(-Vector3.DistanceSquared(color, colors[i + step]) / (Edge * Edge)) : 0),
    ];

    private static void Smooth(float[] subject, float[] smooth, float[] across, float[] along)
    {
        for (var i = 0; i < smooth.Length; i++)
        {
            var (sum, weight) = (subject[i], 1f);
            Add(across, i, i + 1);
            Add(across, i - 1, i - 1);
            Add(along, i, i + Width);
            Add(along, i - Width, i - Width);
            smooth[i] = sum / weight;

            void Add(float[] ties, int tie, int next)
            {
                if (next >= 0 && next < subject.Length)
                    (sum, weight) = (sum + ties[tie] * subject[next], weight + ties[tie]);
            }
        }
    }
}
