/*
 * Turns the lines of an animation text into clips. Read splits a line into words and sorts it by
 * the first one: tempo, clip, like, call, event, or else the targets of tracks. Channels, tracks
 * and calls gather in lists until the next clip line or Finish makes EndClip copy them into a
 * Clip, so lines must come in order and Finish last. A TrackLine parses keys and rhythms once, and
 * AddTracks spreads them over targets, sides and channels. Anything that makes no sense becomes a
 * ClipFault with its line number.
 */
using System.Globalization;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Animation;

/// <summary>Reads clips line by line; the README beside this tells authors what can stand in them.</summary>
/// <param name="isFlat">Whether the left of things is where x grows, as it is for who faces the viewer.</param>
internal sealed class ClipReader(string source, bool isFlat = false)
{
    private static readonly string[] Sides = ["_l", "_r"];

    /// <summary>What changes besides places and settings.</summary>
    private static readonly string[] FreeWords = ["shown", "picture", "order", "color"];

    private readonly List<Clip> _clips = [];
    private readonly List<ClipChannel> _channels = [];
    private readonly List<Track> _tracks = [];
    private readonly List<ClipCall> _calls = [];

    /// <summary>All clips of a text count in the same list.</summary>
    private readonly List<string> _words = [];
    /// <summary>
    /// Empty until the first clip line, which is how track lines before it are refused and how
    /// EndClip knows that there is nothing to add.
    /// </summary>
    private string _name = "";
    private float _length;
    private bool _loops;

    /// <summary>The seconds that a time of 1 stands for.</summary>
    private float _unit = 1;

    /// <summary>A '#' begins a remark unless it belongs to a colour.</summary>
    public static string[] WordsOf(string line) => line.TrimStart().StartsWith('#')
        ? []
        : [.. Parted(line).TakeWhile(word => word != "#")];

    /// <summary>Names with a blank stand between quotes.</summary>
    private static IEnumerable<string> Parted(string line) => line.Split('"')
        .SelectMany((part, i) => i % 2 == 1
            ? [part]
            : part.Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries));

    public void Read(string line, int number)
    {
        // Methods further down throw a plain FormatException without knowing the line; the number
        // is put on here.
        var words = WordsOf(line);
        if (words.Length == 0)
            return;
        try
        {
            Read(words, line, number);
        }
        catch (FormatException exception) when (exception is not ClipFault)
        {
            throw new ClipFault(number, exception.Message);
        }
    }

    public IReadOnlyList<Clip> Finish()
    {
        // No further clip line follows the last clip, so it has to be closed here.
        EndClip();
        return _clips;
    }

    private void Read(string[] words, string line, int number)
    {
        if (words[0] == "tempo")
        {
            // At 120 beats a minute the unit is 60 / 120 = 0.5, so a length of 4 becomes 2
            // seconds. It counts for the lines below it, across clips, until another tempo.
            _unit = Number(Word(words, 1, "beats a minute")) is > 0 and var beats
                ? 60 / beats
                : throw new FormatException("'tempo' wants beats a minute");
        }
        else if (words[0] == "clip")
        {
            // The clip before must be stored while its name, length and loop flag are still in the
            // fields.
            EndClip();
            (_name, _length, _loops) = (Word(words, 1, "a name"), Number(Word(words, 2, "a length in seconds")) * _unit,
                words.Length > 3 && words[3] == "loop");
            // A fourth word other than 'loop' leaves _loops false and so is one word too many,
            // which catches misspellings.
            if (_length <= 0 || words.Length > (_loops ? 4 : 3))
                throw new FormatException("a clip is written as 'clip NAME SECONDS' or 'clip NAME SECONDS loop'");
        }
        else if (_name.Length == 0)
        {
            throw new FormatException($"'{words[0]}' stands before the first clip");
        }
        else if (words[0] == "like")
        {
            // The clip being read is not in the list yet, so only finished clips are found and
            // none can be like itself.
            Take(_clips.Find(clip => clip.Name == Word(words, 1, "a clip"))
                ?? throw new FormatException($"there is no clip '{words[1]}' above"));
        }
        else if (words[0] is "call" or "event")
        {
            // The operation may hold blanks.
            var at = line.LastIndexOf(" at ", StringComparison.Ordinal);
            // Cut from the raw line, since splitting into words would lose quotes and blanks. The
            // last " at " counts, so the operation may contain one itself.
            var start = line.IndexOf(words[0], StringComparison.Ordinal) + words[0].Length;
            // Covers a missing " at " (-1) as well as a missing name: in "call at 2" both
            // positions are 4.
            if (at <= start)
                throw new FormatException($"this is written as '{words[0]} NAME at SECONDS'");
            _calls.Add(new(Number(line[(at + 4)..].Trim()) * _unit, line[start..at].Trim(), words[0] == "event", number));
        }
        else
        {
            ReadTracks(words);
        }
    }

    private void EndClip()
    {
        if (_name.Length > 0)
        {
            // Sorting is stable and false comes before true, so tracks that set a value precede
            // those that add, each group in written order. The word list is shared rather than
            // copied, which keeps picture numbers valid in all clips of the text.
            _clips.Add(new()
            {
                Name = _name,
                Length = _length,
                Loops = _loops,
                Source = source,
                Channels = [.. _channels],
                Tracks = [.. _tracks.OrderBy(track => track.IsAdded)],
                Calls = [.. _calls.OrderBy(call => call.Time)],
                Words = _words,
            });
        }

        _channels.Clear();
        _tracks.Clear();
        _calls.Clear();
    }

    /// <summary>Does all that another clip does too.</summary>
    private void Take(Clip clip)
    {
        // A track's channel is a place in its own clip's list, so it is looked up anew here.
        // Picture numbers need no such change, and calls are not taken over.
        foreach (var track in clip.Tracks)
            _tracks.Add(track with { Channel = ChannelOf(clip.Channels[track.Channel]) });
    }

    private void ReadTracks(string[] words)
    {
        var property = Word(words, 1, "what changes");
        // Word has made sure of a second word, so the slice cannot fail. One parsed line serves
        // all targets.
        var line = new TrackLine(words[2..], _words, _unit);
        var targets = words[0].Split(',');
        // The lag grows with the place in the list: "a,b,c" with a lag of 0.1 begins at 0, 0.1 and
        // 0.2. Both sides of a name with a star share one place, so "ear*" becomes ear_l and ear_r
        // with the same lag.
        for (var place = 0; place < targets.Length; place++)
        {
            var isMirrored = targets[place].EndsWith('*');
            for (var side = 0; side < (isMirrored ? 2 : 1); side++)
            {
                var target = isMirrored ? targets[place].TrimEnd('*') + Sides[side] : targets[place];
                AddTracks(target, property, line, side, place * line.Lag);
            }
        }
    }

    private void AddTracks(string target, string property, TrackLine line, int side, float later)
    {
        // The right side does the same as in a mirror.
        var mirror = side == 0 ? 1 : -1;
        // This goes by the name's ending, so it also holds for a side written out without a star,
        // unlike the mirror. Unless flat, a name ending in _r gets 1 and others -1; flat turns
        // that round.
        var outwards = target.EndsWith("_r", StringComparison.Ordinal) == isFlat ? -1 : 1;
        later += line.After;
        // The right side runs half a round behind: 1 second for a first rhythm every 2 seconds, or
        // half the clip when there are only keys.
        if (side == 1 && line.IsOpposite)
            later += (line.Rhythms.Count > 0 ? line.Rhythms[0].Every : _length) / 2;
        // A rhythm without an end after its start must fit a loop a whole number of times, or it
        // would jump at the seam: 3 seconds with a round of 2 gives 1.5 and is refused. When Find
        // has no match its default result fails the test on Every.
        if (_loops
            && line.Rhythms.Find(rhythm => rhythm.To <= rhythm.From && !IsWhole(_length / rhythm.Every)) is { Every: > 0 } odd)
        {
            // Turned back into the unit that the author wrote in.
            var (length, round, times) = (_length / _unit, odd.Every / _unit, _unit == 1 ? "seconds" : "beats");
            throw new FormatException(
                FormattableString.Invariant($"a loop of {length:0.###} {times} does not end with a round of {round:0.###}"));
        }

        // A line with rhythms alone has no keys to set a value, so it is added even for properties
        // that are otherwise set, such as 'wide'.
        void Add(string channel, float factor, bool isAdded = true) =>
            AddTrack(new(target, channel), line, factor, later, isAdded || line.Keys.Count == 0);

        switch (property)
        {
            case "x":
                Add("x", mirror);
                break;
            case "turn":
                Add("turn", mirror);
                break;
            case "tilt":
                Add("tilt", mirror);
                break;
            case "y" or "z" or "nod":
                Add(property, 1);
                break;
            case "swing":
                Add("nod", -1);
                break;
            case "lift":
                Add("tilt", outwards);
                break;
            case "reach":
                Add("turn", -outwards);
                break;
            case "wide" or "tall" or "deep":
                Add(property, 1, isAdded: false);
                break;
            case "size":
                Add("wide", 1, isAdded: false);
                Add("tall", 1, isAdded: false);
                Add("deep", 1, isAdded: false);
                break;
            case "squash":
                Add("wide", 0.5f);
                Add("tall", -1);
                Add("deep", 0.5f);
                break;
            // Words with a dot pass unchecked, since they name settings that this reader does not
            // know.
            case var word when !word.Contains('.') && !FreeWords.Contains(word):
                throw new FormatException($"nothing has a '{word}'");
            default:
                // Colours get no track of their own but one for each part, so 'color' becomes
                // color.r, color.g, color.b and color.a.
                if (line.Colors.Count == 0)
                    Add(property, 1, isAdded: false);
                for (var part = 0; part < 4 && line.Colors.Count > 0; part++)
                    AddTrack(new(target, $"{property}.{"rgba"[part]}"), line.PartOfColors(part), 1, later, false);
                break;
        }
    }

    /// <summary>
    /// Keys and rhythms are copied into arrays of the track's own, because several tracks come from
    /// the same line.
    /// </summary>
    private void AddTrack(ClipChannel channel, TrackLine line, float factor, float later, bool isAdded) =>
        _tracks.Add(new(ChannelOf(channel), [.. line.Keys], [.. line.Rhythms], factor, later, isAdded));

    /// <summary>
    /// Gives the channel's place in the clip's list and adds it if new. Channels compare by value,
    /// so tracks for the same target and property share one number.
    /// </summary>
    private int ChannelOf(ClipChannel channel)
    {
        if (!_channels.Contains(channel))
            _channels.Add(channel);
        return _channels.IndexOf(channel);
    }

    /// <summary>
    /// The margin forgives rounding in the division. A quotient near 0, such as 1 / 200 for a round
    /// far longer than the loop, would otherwise count as whole.
    /// </summary>
    private static bool IsWhole(float number) => MathF.Abs(number - MathF.Round(number)) < 0.01f && number > 0.5f;

    private static string Word(string[] words, int place, string what) =>
        place < words.Length ? words[place] : throw new FormatException($"'{words[0]}' wants {what}");

    /// <summary>
    /// The invariant culture makes "0.5" read alike on every machine.
    /// </summary>
    internal static float Number(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{word}' is no number");

    /// <summary>What stands behind the property: keys such as "0.5:20 out" and rhythms such as "sway 3 every 2".</summary>
    private sealed class TrackLine
    {
        public TrackLine(string[] words, List<string> pictures, float unit)
        {
            var i = 0;
            // Moves the loop's own index on, so the number is used up and not read again as a key.
            string Next(string of) => ++i < words.Length ? words[i] : throw new FormatException($"'{of}' wants a number");
            for (; i < words.Length; i++)
            {
                // Order matters: a word is tried as a rhythm, a detail of the last rhythm, a
                // timing word and an ease before it counts as a key. Enum.TryParse also accepts
                // digits, so without the letter test a key of "3" would be taken for an enum
                // value.
                var word = words[i];
                if (Enum.TryParse<RhythmKind>(word, true, out var kind) && char.IsLetter(word[0]))
                    Rhythms.Add(new(kind, Number(Next(word)), unit, 0, 0));
                else if (word is "every" or "from" or "to" && Rhythms.Count > 0)
                    Rhythms[^1] = Change(Rhythms[^1], word, Number(Next(word)) * unit);
                else if (word == "on" && Rhythms is [.., { Kind: RhythmKind.Strike }])
                    Rhythms[^1] = Rhythms[^1] with { Steps = StepsOf(words.ElementAtOrDefault(++i) ?? "") };
                else if (word == "after")
                    After = Number(Next(word)) * unit;
                else if (word == "lag")
                    Lag = Number(Next(word)) * unit;
                else if (word == "opposite")
                    IsOpposite = true;
                else if (Enum.TryParse<Ease>(word, true, out var ease) && char.IsLetter(word[0]) && Keys.Count > 0)
                    Keys[^1] = Keys[^1] with { Ease = ease };
                else
                    AddKey(word, pictures, unit);
            }

            if (Keys.Count + Rhythms.Count == 0)
                throw new FormatException("nothing is said about how it changes");
            // Each colour adds one key too, so a larger sum means that a plain key or a rhythm is
            // mixed in. PartOfColors relies on this to pair keys and colours by index.
            if (Colors.Count > 0 && Keys.Count + Rhythms.Count > Colors.Count)
                throw new FormatException("a colour changes only into another colour");
        }

        public List<Key> Keys { get; private init; } = [];
        public List<Color> Colors { get; } = [];
        public List<Rhythm> Rhythms { get; } = [];
        public float After { get; }
        public float Lag { get; }
        public bool IsOpposite { get; }

        /// <summary>
        /// Leaves After, Lag and the rhythms empty; AddTracks has already worked the delays into
        /// its own sum.
        /// </summary>
        private TrackLine()
        {
        }

        /// <summary>
        /// Replaces the 0 that AddKey stored for a colour with one of its four parts, and keeps
        /// times and eases.
        /// </summary>
        public TrackLine PartOfColors(int part) =>
            new() { Keys = [.. Keys.Select((key, i) => key with { Value = Colors[i].ToVector()[part] })] };

        private void AddKey(string word, List<string> pictures, float unit)
        {
            var colon = word.IndexOf(':');
            // Without a colon the time is 0, so such a key can only be the first.
            var time = colon < 0 ? 0 : Number(word[..colon]) * unit;
            // Times must strictly rise; two keys at the same moment are refused too.
            if (Keys.Count > 0 && time <= Keys[^1].Time)
                throw new FormatException($"'{word}' does not come later than the key before it");
            var value = word[(colon + 1)..];
            if (value.StartsWith('#') && Color.TryParse(value, out var color))
            {
                Colors.Add(color);
                Keys.Add(new(time, 0, Ease.Smooth));
            }
            else if (float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            {
                Keys.Add(new(time, number, Ease.Smooth));
            }
            else if (colon < 0 && value.Length > 0 && char.IsLetter(value[0]) && Keys.Count + Rhythms.Count > 0)
            {
                // Only the first word may be a picture without a time. Later on, a bare word is
                // more likely a misspelt ease or rhythm, and taking it for a picture would hide
                // that.
                throw new FormatException($"'{word}' is neither a key nor a rhythm");
            }
            else
            {
                // Pictures change at once.
                pictures.Add(value);
                // The key holds the picture's place in the shared list, and Hold keeps it from
                // sliding through the numbers between.
                Keys.Add(new(time, pictures.Count - 1, Ease.Hold));
            }
        }

        /// <summary>Bar lines only help the reader.</summary>
        private static string StepsOf(string word) =>
            word.Contains('x') && word.All("x-.|".Contains) && !word.Replace("|", "").Contains(".-")
                ? word.Replace("|", "")
                : throw new FormatException($"'{word}' is no pattern such as x-..x.x.");

        /// <summary>
        /// The value comes in seconds already. A round must be above zero because AddTracks divides
        /// by it.
        /// </summary>
        private static Rhythm Change(Rhythm rhythm, string word, float value) => word switch
        {
            "every" => value > 0 ? rhythm with { Every = value } : throw new FormatException("'every' wants some seconds"),
            "from" => rhythm with { From = value },
            _ => rhythm with { To = value },
        };
    }
}
