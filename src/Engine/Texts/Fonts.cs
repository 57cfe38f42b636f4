using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Texts;

/// <summary>
/// Finds a face for every letter: in the font that is asked for, in the game's own, then in those of this computer.
/// </summary>
public sealed class Fonts
{
    private readonly Dictionary<(Font? Font, int Letter, int Weight), FontFace?> _faces = [];
    private readonly List<FontFace> _systemFaces = [];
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
            _faces[key] = face = font?.FaceFor(letter, weight) ?? Default?.FaceFor(letter, weight)
                ?? FindInSystem(letter, weight);
        return face;
    }

    private FontFace? FindInSystem(int letter, int weight)
    {
        var isBold = weight >= SystemFonts.BoldFrom;
        if (_systemFaces.Find(face => face.Has(letter) && face.Weight >= SystemFonts.BoldFrom == isBold) is { } known)
            return known;
        var found = SystemFonts.Find(letter, isBold);
        if (found != null)
            _systemFaces.Add(found);
        return found;
    }
}
