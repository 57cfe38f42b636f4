namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Finds the room around whoever or whatever is photographed, so that it is drawn with a lighter hand: it has the colours that
/// are seen at the sides and above. Each picture goes on from what was found in the last one.
/// </summary>
internal sealed class PhotoRoom
{
    public const int Width = 64;
    public const int Height = 48;
    private const int Tones = 10;
    private const int Smoothings = 20;

    /// <summary>How different neighbours are that hardly belong together.</summary>
    private const float Edge = 0.08f;

    /// <summary>A colour with a smaller share of the picture says little: it may be that of a sun in a drawing.</summary>
    private const float Rare = 0.012f;

    /// <summary>How much colours count beside places.</summary>
    private const float Trust = 1.6f;

    /// <summary>How surely each place shows the subject of a photo, whatever its colour.</summary>
    private readonly float[] _usual = new float[Width * Height];
    private readonly byte[] _pixels = new byte[Width * Height * 4];
    private float[] _subject;

    public PhotoRoom()
    {
        for (var i = 0; i < _usual.Length; i++)
        {
            var (x, y) = ((i % Width + 0.5f) / Width, (i / Width + 0.5f) / Height);
            var outside = Math.Max(MathF.Abs(x - 0.5f) - float.Lerp(0.44f, 0.12f, y), y - 0.93f);
            _usual[i] = 0.3f + 0.6f / (1 + MathF.Exp(20 * outside));
        }

        _subject = _usual;
    }

    /// <summary>Red tells how surely something is only the room.</summary>
    public Texture Texture { get; } = Texture.Create(Width, Height);

    /// <param name="photo">r, g, b, a bytes</param>
    public void Find(byte[] photo)
    {
        var colors = new Vector3[_usual.Length];
        for (var i = 0; i < colors.Length; i++)
            colors[i] = new Vector3(photo[i * 4], photo[i * 4 + 1], photo[i * 4 + 2]) / byte.MaxValue;
        var (subject, smooth) = (JudgeByColor(colors), new float[colors.Length]);
        var (across, along) = (TiesOver(1, colors), TiesOver(Width, colors));
        for (var i = 0; i < Smoothings; i++)
        {
            Smooth(subject, smooth, across, along);
            (subject, smooth) = (smooth, subject);
        }

        // Half of it, or it would become surer and surer of what was only likely.
        _subject = [.. subject.Select((here, i) => (here + _usual[i]) / 2)];
        for (var i = 0; i < subject.Length; i++)
            (_pixels[i * 4], _pixels[i * 4 + 3]) = ((byte)(byte.MaxValue * (1 - subject[i])), byte.MaxValue);
        Texture.SetPixels(_pixels);
    }

    private float[] JudgeByColor(Vector3[] colors)
    {
        var (inSubject, inRoom) = (new float[Tones * Tones * Tones], new float[Tones * Tones * Tones]);
        float ToneOf(float share) => Math.Min((int)(share * Tones), Tones - 1);
        int BinOf(Vector3 color) => (int)((ToneOf(color.X) * Tones + ToneOf(color.Y)) * Tones + ToneOf(color.Z));
        var all = _subject.Sum();
        for (var i = 0; i < colors.Length; i++)
        {
            inSubject[BinOf(colors[i])] += _subject[i] / all;
            inRoom[BinOf(colors[i])] += (1 - _subject[i]) / (colors.Length - all);
        }

        Spread(inSubject);
        Spread(inRoom);
        return [.. colors.Select((color, i) =>
        {
            var likelier = (inSubject[BinOf(color)] + Rare) / (inRoom[BinOf(color)] + Rare);
            var odds = _usual[i] / (1 - _usual[i]) * MathF.Pow(likelier, Trust);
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
