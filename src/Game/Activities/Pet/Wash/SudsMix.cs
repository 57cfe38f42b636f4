namespace Pelmora.Activities.Pet.Wash;

/// <summary>The last three colours of soap that came to one place, blended as light is, so that no mix turns muddy.</summary>
public sealed class SudsMix
{
    private readonly RingBuffer<Color> _colors = new(3);

    public void AddMixColor(Color color) => _colors.Add(color);
    public void ClearMixColor() => _colors.Clear();

    public Color GetMixColor()
    {
        if (_colors.Size == 0)
            return Color.Black;
        var mean = Vector4.Zero;
        for (var age = 0; age < _colors.Size; age++)
        {
            var color = _colors.ValueAt(age);
            mean += new Vector4(ToLinear(color.R), ToLinear(color.G), ToLinear(color.B), color.A) / _colors.Size;
        }

        return new(ToGamma(mean.X), ToGamma(mean.Y), ToGamma(mean.Z), mean.W);
    }

    private static float ToLinear(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
    private static float ToGamma(float light) =>
        light <= 0.0031308f ? light * 12.92f : 1.055f * MathF.Pow(light, 1 / 2.4f) - 0.055f;
}
