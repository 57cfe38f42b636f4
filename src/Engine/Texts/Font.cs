using Pelmora.Engine.Content;

namespace Pelmora.Engine.Texts;

/// <summary>A font of the content, with all its weights and sets of letters.</summary>
public sealed class Font : IAsset<Font>
{
    private readonly FontFace[] _faces;

    private Font(string name, FontFace[] faces) => (Name, _faces) = (name, faces);

    public static string Kind => "font";

    public string Name { get; }

    public static Font Read(AssetFile file) => new(file.Name, FontFace.ReadAll(file.Bytes));

    /// <summary>The face that has a letter and comes closest to the weight; none when the font lacks the letter.</summary>
    internal FontFace? FaceFor(int letter, int weight)
    {
        FontFace? best = null;
        foreach (var face in _faces)
        {
            if (face.Has(letter) && (best == null || Math.Abs(face.Weight - weight) < Math.Abs(best.Weight - weight)))
                best = face;
        }

        return best;
    }
}
