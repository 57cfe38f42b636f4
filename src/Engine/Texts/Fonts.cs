using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using SkiaSharp;

namespace Pelmora.Engine.Texts;

/// <summary>Finds a face for every letter: in the font that is asked for, in the game's own, then in those of this computer.</summary>
public sealed class Fonts
{
    private readonly Dictionary<(Font? Font, int Letter, int Weight), FontFace?> _faces = [];
    private readonly Dictionary<string, FontFace?> _systemFaces = [];
    private Font? _default;

    public static Fonts Current => App.Current.Get<Fonts>();

    /// <summary>The font of texts that name none: the first of the content, unless the game chooses another.</summary>
    public Font? Default
    {
        get => _default ??= Assets.Current.NamesOf<Font>().Select(Assets.Current.Find<Font>).FirstOrDefault(font => font != null);
        set
        {
            _default = value;
            _faces.Clear();
        }
    }

    /// <summary>None when not even this computer knows the letter.</summary>
    internal FontFace? FaceFor(Font? font, int letter, int weight)
    {
        var key = (font, letter, weight);
        if (!_faces.TryGetValue(key, out var face))
            _faces[key] = face = font?.FaceFor(letter, weight) ?? Default?.FaceFor(letter, weight) ?? FindInSystem(letter, weight);
        return face;
    }

    private FontFace? FindInSystem(int letter, int weight)
    {
        foreach (var known in _systemFaces.Values)
        {
            if (known != null && known.Has(letter) && Math.Abs(known.Weight - weight) <= 100)
                return known;
        }

        var style = new SKFontStyle(weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
        var typeface = SKFontManager.Default.MatchCharacter(null, style, null, letter) ?? SearchFamilies(letter, style);
        if (typeface == null)
            return null;

        var name = $"{typeface.FamilyName} {typeface.FontWeight}";
        if (!_systemFaces.TryGetValue(name, out var face))
            _systemFaces[name] = face = FontFace.Of(typeface);
        return face;
    }

    /// <summary>Without the desktop's own font service nobody else does the search. Plain fonts suit children best.</summary>
    private static SKTypeface? SearchFamilies(int letter, SKFontStyle style) => SKFontManager.Default.FontFamilies
        .OrderByDescending(family => family.Contains("Sans") && !family.Contains("Mono"))
        .ThenBy(family => family.Length)
        .Select(family => SKFontManager.Default.MatchFamily(family, style))
        .FirstOrDefault(typeface => typeface != null && new SKFont(typeface).ContainsGlyph(letter));
}
