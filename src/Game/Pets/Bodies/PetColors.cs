namespace Pelmora.Pets.Bodies;

/// <summary>Finds colours that go well together.</summary>
public static class PetColors
{
    private static readonly Color[] Paints =
        [
            Color.Hex("F2487F"), Color.Hex("FA8526"), Color.Hex("FFB21C"), Color.Hex("41B548"), Color.Hex("14AC9F"),
            Color.Hex("2F86E6"), Color.Hex("7A4FE6"),
        ];

    /// <summary>A clear paint a good way around the colour wheel from the pet's colour.</summary>
    public static Color TipFor(Color color)
    {
        const float HueDistance = 0.36f;
        var wanted = (color.ToHsv().Hue + HueDistance) % 1;
        return Paints.MinBy(paint => MathF.Abs(MathF.IEEERemainder(paint.ToHsv().Hue - wanted, 1)));
    }
}
