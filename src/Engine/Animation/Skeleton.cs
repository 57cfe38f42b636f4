/*
 * Plays clips on a flat figure of bones and slots and draws it. Setting Content builds the poses;
 * the first Animate after that builds the Rig, which asks this class for bones and slot settings
 * by name. Each Animate starts from the rest numbers, lays the tracks over them in order and has
 * the Rig write the result into BonePose and SlotPose. Posing a bone only marks all bones as
 * stale, and Draw, Bounds and PlaceOf place them again through PlaceBones before they read any.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Animation;

/// <summary>
/// A flat figure made of pictures on bones. It stands in a scene, 100 of its pixels to a unit, or in a canvas. Names that it
/// does not know change nothing.
/// </summary>
public sealed class Skeleton : Drawable, IAnimated, IJointed, IPlaysClips
{
    private const float PixelsPerUnit = 100;

    private readonly List<SkeletonTrack> _tracks = [];
    private SkeletonContent? _content;
    private BonePose[] _bones = [];
    private SlotPose[] _slots = [];
    /// <summary>
    /// Indices into _slots in the order of drawing, back to front. _slots itself is never sorted,
    /// since the settings and this list refer to it by index.
    /// </summary>
    private int[] _order = [];
    private Rig? _rig;
    private Mixture? _mixture;
    private float[] _numbers = [];
    /// <summary>
    /// 0 until Scale is first asked for.
    /// </summary>
    private float _scale;
    private bool _areBonesStale = true;

    public SkeletonContent? Content
    {
        get => _content;
        set
        {
            _content = value;
            _tracks.Clear();
            // The old rig holds the old bones and slots, so Animate must build another for the new
            // ones.
            _rig = null;
            _bones = [.. (value?.Bones ?? []).Select(bone => new BonePose(bone, this))];
            _slots = [.. (value?.Slots ?? []).Select((slot, place) => new SlotPose(slot, place))];
            _order = [.. Enumerable.Range(0, _slots.Length)];
            if (IsRunning)
                Begin();
        }
    }

    /// <summary>What the first track plays. Another name begins that movement; an empty one ends all.</summary>
    [NamesClip]
    public string Animation
    {
        get;
        set
        {
            // The name is not compared with the one before, so setting the same name again starts
            // the movement anew. While the component is not running the name is only kept, and
            // Begin plays it later.
            field = value;
            if (value.Length == 0)
                ClearTracks();
            else if (IsRunning)
                Play(value, Loops);
        }
    } = "";

    public bool Loops { get; set; } = true;

    /// <summary>1 is normal, 0 holds everything.</summary>
    public float TimeScale { get; set; } = 1;

    /// <summary>How long one movement melts into the next.</summary>
    public float MixSeconds { get; set; } = 0.1f;

    /// <summary>A movement on any track has come to its end.</summary>
    public BoundEvent<SkeletonEntry> Completed { get; } = new();

    /// <summary>A movement has come to an event that it names.</summary>
    public BoundEvent<string> Happened { get; } = new();

    public override Bounds Bounds
    {
        get
        {
            PlaceBones();
            var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (var slot in _slots)
            {
                if (slot.Picture == null)
                    continue;
                // Half the diagonal, so that the reach does not depend on how the picture is
                // turned: 30 by 40 gives 25 each way.
                var reach = new Vector2(slot.Picture.Size.Length() / 2);
                var middle = Vector2.Transform(slot.Content.At, _bones[slot.Content.Bone].Place);
                (min, max) = (Vector2.Min(min, middle - reach), Vector2.Max(max, middle + reach));
            }

            // When no slot shows a picture, min and max still have their starting values, and the
            // result is an empty box at the node.
            return min.X > max.X
                ? new(Node.Position, default)
                : Bounds.Between(new(min * Scale, 0), new(max * Scale, 0)).Transformed(Node.WorldMatrix);
        }
    }

    internal ClipCalls Calls => field ??= new(Node, Happened);

    (string Name, IReadOnlyList<Clip> Clips)? IPlaysClips.Repertoire => _content == null ? null : (_content.Name, _content.Clips);

    /// <summary>
    /// Found at first use and then kept, so the node must have its box or stand below its canvas
    /// before anything draws it or asks for its bounds or the place of a bone.
    /// </summary>
    private float Scale =>
        _scale > 0 ? _scale : _scale = Node.Box != null || Node.FindInParents<Canvas>() != null ? 1 : 1 / PixelsPerUnit;

    /// <summary>Begins a movement now, in place of everything on its track.</summary>
    public SkeletonEntry? Play([NamesClip] string animation, bool loops = false, int track = 0)
    {
        if (FindClip(animation) is not { } clip)
            return null;
        var entry = NewEntry(clip, loops, 0);
        TrackAt(track).Play(entry);
        return entry;
    }

    /// <summary>Plays a movement after those of the track.</summary>
    /// <param name="delay">seconds after the one before has begun, also for the first one; 0 waits for its end</param>
    public SkeletonEntry? Queue([NamesClip] string animation, bool loops = false, float delay = 0, int track = 0)
    {
        if (FindClip(animation) is not { } clip)
            return null;
        var entry = NewEntry(clip, loops, delay);
        TrackAt(track).Queue(entry);
        return entry;
    }

    public SkeletonEntry? Current(int track = 0) => track < _tracks.Count ? _tracks[track].Current : null;

    /// <summary>Ends all movements; the figure stays as it is.</summary>
    public void ClearTracks()
    {
        foreach (var track in _tracks)
            track.Clear();
    }

    /// <summary>Ends all movements and puts every part back in its place.</summary>
    public void Reset()
    {
        ClearTracks();
        // The rig sets only what has changed, so it must know that all is at rest again.
        _rig?.Release();
        // Release undoes only what clips have changed, and sorts _order again if they moved a
        // slot. A picture chosen with SetPicture is unknown to the rig and goes only here.
        foreach (var slot in _slots)
            slot.Reset();
        foreach (var bone in _bones)
            bone.Pose(default, default, Vector3.One);
    }

    /// <summary>Shows another picture in a slot: one of its own, or any of the content; an empty name shows none.</summary>
    public void SetPicture(string slot, string picture) => Array.Find(_slots, one => one.Content.Name == slot)?.Show(picture);

    /// <summary>Where a bone is in the world; none when there is no such bone.</summary>
    public Matrix4x4? PlaceOf(string bone)
    {
        // Followers ask in every frame.
        foreach (var one in _bones)
        {
            if (one.Content.Name != bone)
                continue;
            PlaceBones();
            var place = new Matrix4x4(one.Place);
            // Only the translation is in pixels. Scaling the whole matrix would also shrink
            // whatever follows the bone to a hundredth in a scene.
            place.Translation *= Scale;
            return place * Node.WorldMatrix;
        }

        return null;
    }

    void IAnimated.Animate(float seconds)
    {
        if (_content == null)
            return;
        // Built late, because the rig takes the present state of nodes and settings as rest. The
        // mixture and the numbers have its Count and must be replaced together with it.
        if (_rig == null)
        {
            _rig = new(Node, _content.Clips);
            (_mixture, _numbers) = (new(_rig), new float[_rig.Count]);
        }

        var isMoved = false;
        // LayOver leaves a number alone that no clip decides, so without this a part whose
        // movement has ended would keep its last value for as long as another track plays.
        for (var i = 0; i < _numbers.Length; i++)
            _numbers[i] = _rig.RestOf(i);
        for (var i = 0; i < _tracks.Count; i++)
        {
            _tracks[i].Advance(seconds * TimeScale);
            // A handler called during Advance may set Content, which empties _tracks and drops the
            // rig; hence this second look at the count, and the one at _rig below.
            if (i >= _tracks.Count || _tracks[i].Current is not { HasBegun: true })
                continue;
            isMoved = true;
            // One mixture serves all tracks in turn, and later tracks lie over earlier ones. With
            // 10 below and a clip that wants 30 at a weight of 0.25, the number becomes 10 * 0.75
            // + 7.5 = 15.
            _mixture!.Clear();
            _tracks[i].AddTo(_mixture);
            _mixture.LayOver(_numbers, 1, false);
        }

        // With nothing playing no number is written, which is why the figure keeps its pose after
        // ClearTracks.
        if (isMoved && _rig != null)
            _rig.Apply(_numbers);
    }

    IJoint? IJointed.FindJoint(string name) => Array.Find(_bones, bone => bone.Content.Name == name);

    RigSetting? IJointed.FindSetting(string name, string property, IReadOnlyList<string> words)
    {
        // Null sends the rig on to look for a node of that name.
        if (Array.Find(_slots, slot => slot.Content.Name == name) is not { } found)
            return null;
        var part = property.StartsWith("color.", StringComparison.Ordinal) ? "rgba".IndexOf(property[^1]) : -1;
        // The rest values -1, 0 and 1 must agree with SlotPose.Reset, because the rig does not
        // call a setter for a number that equals its last one. A picture is an index into the
        // clip's words; -1 or any other index outside them means the first picture.
        return property switch
        {
            "picture" =>
            new(word => found.Show(word >= 0 && word < words.Count ? words[(int)word] : found.FirstPicture), -1, IsStep: true),
            "order" => new(order =>
            {
                // The offset counts from the slot's own place and may be a fraction: 1.5 on slot 2
                // gives 3.5, between slots 3 and 4.
                found.Order = found.Place + order;
                Array.Sort(_order, (one, other) => _slots[one].Order.CompareTo(_slots[other].Order));
            }, 0),
            _ when part >= 0 => new(value => found.Color = WithPart(found.Color, part, value), 1),
            _ => null,
        };
    }

    protected internal override void OnEnabled()
    {
        Animations.Current.Add(this);
        Begin();
    }

    protected internal override void OnDisabled() => Animations.Current.Remove(this);

    protected internal override void Draw(DrawList list)
    {
        var material = Materials.Count > 0 ? Materials[0] : Material.Flat;
        PlaceBones();
        Span<Vertex> corners = stackalloc Vertex[4];
        foreach (var place in _order)
        {
            var slot = _slots[place];
            if (slot.Picture is not { } picture || slot.Color.A <= 0)
                continue;
            // Vectors are rows here, so the slot's own matrix comes first, then the bone's; the
            // node's is handed over with the triangles.
            var world = slot.InBone * _bones[slot.Content.Bone].Place;
            var color = (slot.Color * Color).ToVertex();
            var (min, uv) = (-picture.Size * picture.Pivot, picture.Uv);
            for (var i = 0; i < 4; i++)
            {
                // Goes round the picture as (0,0), (0,1), (1,1), (1,0), so that the triangles 0 1
                // 2 and 0 2 3 share a diagonal and fill it.
                var share = new Vector2(i is 2 or 3 ? 1 : 0, i is 1 or 2 ? 1 : 0);
                corners[i] =
                    new(new(Vector2.Transform(min + picture.Size * share, world) * Scale, 0), uv.Min + uv.Size * share, color);
            }

            list.Triangles(material, picture.Texture, corners, [0, 1, 2, 0, 2, 3], Node.WorldMatrix);
        }
    }

    private static Color WithPart(Color color, int part, float value)
    {
        var parts = color.ToVector();
        parts[part] = value;
        return new(parts.X, parts.Y, parts.Z, parts.W);
    }

    private void Begin()
    {
        // A movement that is still on the first track goes on when the component is enabled again,
        // instead of starting over.
        if (Animation.Length > 0 && Current() == null)
            Play(Animation, Loops);
    }

    private Clip? FindClip(string animation)
    {
        // Without content the answer is null and nothing is logged; Play and Queue pass the null
        // on.
        var clip = _content?.Find(animation);
        if (clip == null && _content != null && animation.Length > 0)
            Running.Log.Error($"{this}: {_content.Name} has no clip '{animation}'.");
        return clip;
    }

    private SkeletonEntry NewEntry(Clip clip, bool loops, float delay)
    {
        var entry = new SkeletonEntry(clip, loops, delay);
        entry.Completed += Completed.Invoke;
        return entry;
    }

    private SkeletonTrack TrackAt(int number)
    {
        // Fills up all tracks below the number too, since the index is also the order in which
        // Animate lays them over each other. The number must not be negative.
        while (_tracks.Count <= number)
            _tracks.Add(new(this));
        return _tracks[number];
    }

    /// <summary>Parents come before what hangs on them.</summary>
    private void PlaceBones()
    {
        if (!_areBonesStale)
            return;
        _areBonesStale = false;
        // One pass is enough: SkeletonContent.Read looks for a parent only among the bones already
        // read, so its index is lower and its Place is already new.
        foreach (var bone in _bones)
            bone.Put(bone.Content.Parent < 0 ? Matrix3x2.Identity : _bones[bone.Content.Parent].Place);
    }

    private sealed class BonePose(FlatBone content, Skeleton skeleton) : IJoint
    {
        private Vector2 _offset;
        private float _turn;
        private Vector2 _scale = Vector2.One;

        public FlatBone Content => content;

        /// <summary>In the skeleton, in pixels.</summary>
        public Matrix3x2 Place { get; private set; } = Matrix3x2.Identity;

        /// <summary>
        /// Only what lies in the plane counts: x and y, wide and tall, and turn.Z, which the rig
        /// fills from "tilt".
        /// </summary>
        public void Pose(Vector3 offset, Vector3 turn, Vector3 scale)
        {
            (_offset, _turn, _scale) = (new(offset.X, offset.Y), turn.Z, new(scale.X, scale.Y));
            skeleton._areBonesStale = true;
        }

        /// <summary>
        /// Stretch and turn come before the move, so they work about the bone's own joint, and
        /// through the parent matrix they pass on to its children. Without turns, a bone at 60 40
        /// on one at 0 120 lands at 60 160.
        /// </summary>
        public void Put(Matrix3x2 parent) => Place = Matrix3x2.CreateScale(_scale)
            * Matrix3x2.CreateRotation((content.Turn + _turn) * MathF.PI / 180)
            * Matrix3x2.CreateTranslation(content.At + _offset)
            * parent;
    }

    private sealed class SlotPose
    {
        private readonly Dictionary<string, Picture?> _pictures = [];

        public SlotPose(FlatSlot content, int place)
        {
            (Content, Place) = (content, place);
            InBone = Matrix3x2.CreateScale(content.Size * new Vector2(content.IsMirrored ? -1 : 1, 1))
                * Matrix3x2.CreateRotation(content.Turn * MathF.PI / 180)
                * Matrix3x2.CreateTranslation(content.At);
            foreach (var name in content.Pictures)
                _pictures[name] = Assets.Current.FindOrPlaceholder<Picture>(name, content.WrittenAt);
            // Must come after the loop: Reset shows the first picture, which would otherwise be
            // looked up by Show, without the placeholder.
            Reset();
        }

        public FlatSlot Content { get; }
        public string FirstPicture => Content.Pictures.Count > 0 ? Content.Pictures[0] : "";
        public int Place { get; }
        public Matrix3x2 InBone { get; }
        public Picture? Picture { get; private set; }
        public Color Color { get; set; }
        public float Order { get; set; }

        public void Reset()
        {
            (Color, Order) = (Color.White, Place);
            Show(FirstPicture);
        }

        public void Show(string name)
        {
            // Keeps the answer even when it is null, so a name that is not found is looked up only
            // once. An empty name or "none" that the slot does not list leaves picture null, and
            // Draw passes over the slot.
            if (!_pictures.TryGetValue(name, out var picture) && name.Length > 0 && name != "none")
                _pictures[name] = picture = Assets.Current.Find<Picture>(name);
            Picture = picture;
        }
    }
}
