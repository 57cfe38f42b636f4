using System.Numerics;
using Pelmora.Engine.Content;

namespace Pelmora.Engine.Animation;

/// <summary>A joint of a flat skeleton, compared with its parent.</summary>
/// <param name="Turn">in degrees, against the clock</param>
internal sealed record FlatBone(string Name, int Parent, Vector2 At, float Turn);

/// <summary>A place on a bone that shows one of some pictures, or none.</summary>
/// <param name="IsMirrored">Whether its pictures are drawn as in a mirror.</param>
/// <param name="WrittenAt">File and line, for messages.</param>
internal sealed record FlatSlot(string Name, int Bone, IReadOnlyList<string> Pictures, Vector2 At, float Turn, Vector2 Size,
    bool IsMirrored, string WrittenAt);

/// <summary>A figure made of picture parts, with its movements. Lengths are those of the pictures.</summary>
public sealed class SkeletonContent : IAsset<SkeletonContent>
{
    private SkeletonContent(string name, IReadOnlyList<FlatBone> bones, IReadOnlyList<FlatSlot> slots,
        IReadOnlyList<Clip> clips) =>
        (Name, Bones, Slots, Clips) = (name, bones, slots, clips);

    public static string Kind => "skeleton";

    public string Name { get; }
    public IReadOnlyList<Clip> Clips { get; }
    internal IReadOnlyList<FlatBone> Bones { get; }

    /// <summary>From back to front.</summary>
    internal IReadOnlyList<FlatSlot> Slots { get; }

    /// <summary>
    /// Bones and slots come first, then clips:
    /// <code>
    /// bone  body            at 0 120
    /// bone* arm on body     at 60 40  turn 10
    /// slot* arm on arm      RadishArm  at 40 0
    /// slot  mouth on body   Smile Oh   at 0 20  size 0.8
    /// clip dance 1.2 loop
    /// </code>
    /// A star makes the same on the other side. Throws <see cref="ClipFault"/> for the first line that makes no sense.
    /// </summary>
    public static SkeletonContent Read(AssetFile file)
    {
        var (bones, slots) = (new List<FlatBone>(), new List<FlatSlot>());
        var clips = new ClipReader(file.Source, isFlat: true);
        var lines = file.Text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var words = ClipReader.WordsOf(lines[i]);
            if (words is not [var first, ..] || first.TrimEnd('*') is not ("bone" or "slot"))
            {
                clips.Read(lines[i], i + 1);
                continue;
            }

            try
            {
                for (var side = 0; side < (first.EndsWith('*') ? 2 : 1); side++)
                    new PartLine(words, side, bones).AddTo(bones, slots, $"{file.Source}:{i + 1} {words[1]}");
            }
            catch (FormatException exception)
            {
                throw new ClipFault(i + 1, exception.Message);
            }
        }

        return new(file.Name, bones, slots, clips.Finish());
    }

    public Clip? Find(string clip)
    {
        for (var i = 0; i < Clips.Count; i++)
        {
            if (Clips[i].Name == clip)
                return Clips[i];
        }

        return null;
    }

    /// <summary>A bone or slot as it stands on one of the two sides.</summary>
    private sealed class PartLine
    {
        private readonly bool _isSlot;
        private readonly string _name;
        private readonly int _side;
        private readonly int _bone = -1;
        private readonly List<string> _pictures = [];
        private readonly Vector2 _at;
        private readonly float _turn;
        private readonly Vector2 _size = Vector2.One;

        public PartLine(string[] words, int side, List<FlatBone> bones)
        {
            (_isSlot, _side) = (words[0].StartsWith("slot", StringComparison.Ordinal), side);
            var isMirrored = words[0].EndsWith('*');
            _name = Word(words, 1) + (isMirrored ? side == 0 ? "_l" : "_r" : "");
            for (var i = 2; i < words.Length; i++)
            {
                switch (words[i])
                {
                    case "on":
                        var name = Word(words, ++i);
                        _bone = bones.FindIndex(bone => bone.Name == name
                            || isMirrored && bone.Name == name + (side == 0 ? "_l" : "_r"));
                        if (_bone < 0)
                            throw new FormatException($"there is no bone '{name}'");
                        break;
                    case "at":
                        _at =
                            new(ClipReader.Number(Word(words, ++i)) * (side == 0 ? 1 : -1), ClipReader.Number(Word(words, ++i)));
                        break;
                    case "turn":
                        _turn = ClipReader.Number(Word(words, ++i)) * (side == 0 ? 1 : -1);
                        break;
                    case "size" when _isSlot:
                        _size = new(ClipReader.Number(Word(words, ++i)));
                        break;
                    default:
                        _pictures.Add(_isSlot ? words[i] : throw new FormatException($"a bone does not know '{words[i]}'"));
                        break;
                }
            }
        }

        public void AddTo(List<FlatBone> bones, List<FlatSlot> slots, string writtenAt)
        {
            if (!_isSlot)
                bones.Add(new(_name, _bone, _at, _turn));
            else if (_bone < 0)
                throw new FormatException("a slot wants 'on' and a bone");
            else
                slots.Add(new(_name, _bone, _pictures, _at, _turn, _size, _side == 1, writtenAt));
        }

        private static string Word(string[] words, int place) =>
            place < words.Length ? words[place] : throw new FormatException($"'{words[^1]}' wants something behind it");
    }
}
