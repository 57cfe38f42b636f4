using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// A colour of the toys: the light upper end and the full lower end of a face, and the lip that is seen below it.
/// </summary>
public sealed record ToyColor(SKColor Top, SKColor Bottom, SKColor Lip)
{
    public static readonly SKColor Plum = SKColor.Parse("#4B2A55");

    private static readonly Dictionary<string, ToyColor> All = new()
    {
        ["Raspberry"] = Of("#FF8FB0", "#F2487F", "#B8285F"),
        ["Tangerine"] = Of("#FFC070", "#FA8526", "#C25A10"),
        ["Lagoon"] = Of("#66E3CF", "#14AC9F", "#0B7C79"),
        ["Grape"] = Of("#B99BFF", "#7A4FE6", "#5430B0"),
        ["Sky"] = Of("#86C8FF", "#2F86E6", "#1C5CB0"),
        ["Sun"] = Of("#FFE57A", "#FFB21C", "#D07E06"),
        ["Leaf"] = Of("#A0EA78", "#41B548", "#277F3C"),
        ["Poppy"] = Of("#FF9C8A", "#F04F4F", "#B02C40"),
        ["Cream"] = Of("#FFFDF6", "#FFEFD3", "#E3BF94"),
    };

    public static IEnumerable<string> Names => All.Keys;
    public static ToyColor? Find(string name) => All.GetValueOrDefault(name);

    private static ToyColor Of(string top, string bottom, string lip) =>
        new(SKColor.Parse(top), SKColor.Parse(bottom), SKColor.Parse(lip));
}
