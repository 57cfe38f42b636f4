using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Everything that could be drawn now, and for one camera at a time what it sees: by order, then from far to near, then by
/// place in the tree.
/// </summary>
internal sealed class DrawOrder
{
    private readonly List<Entry> _all = [];
    private readonly List<Entry> _seen = [];
    private readonly List<Group> _groups = [];
    private readonly List<Camera> _cameras = [];
    private readonly List<Camera> _camerasInTree = [];
    private readonly Comparison<Entry> _compare;
    private int _changesSeen = -1;

    public DrawOrder() => _compare = Compare;

    /// <summary>All running cameras, in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => _cameras;

    /// <summary>Everything that cameras draw one by one.</summary>
    public ReadOnlySpan<Entry> All => CollectionsMarshal.AsSpan(_all);

    /// <summary>What is drawn together with the canvas that it stands on.</summary>
    public List<Drawable> OnCanvases { get; } = [];
    public List<SpriteMask> Masks { get; } = [];
    public SceneLight Light { get; } = new();

    /// <summary>What the camera of the last <see cref="LookThrough"/> has in view.</summary>
    public ReadOnlySpan<Entry> Seen => CollectionsMarshal.AsSpan(_seen);

    /// <summary>Looks through all scenes. What changes after this is not noticed.</summary>
    public void Survey(SceneTree tree)
    {
        // Walking through thousands of nodes takes longer than most other things in a step.
        if (_changesSeen != tree.Changes)
        {
            _changesSeen = tree.Changes;
            VisitAll(tree);
        }

        // There are few, and those with the same depth keep their order in the tree.
        _cameras.Clear();
        _cameras.AddRange(_camerasInTree);
        for (var i = 1; i < _cameras.Count; i++)
        {
            for (var place = i; place > 0 && _cameras[place - 1].Depth > _cameras[place].Depth; place--)
                (_cameras[place - 1], _cameras[place]) = (_cameras[place], _cameras[place - 1]);
        }
    }

    public void LookThrough(Camera camera)
    {
        var view = camera.ViewMatrix;
        var volume = new ViewVolume(view * camera.ProjectionMatrix);
        _seen.Clear();
        foreach (ref var entry in CollectionsMarshal.AsSpan(_all))
        {
            var thing = entry.Thing;
            if (!IsSeen(thing, camera, volume))
                continue;
            (entry.Order, entry.Depth) = (thing.Order, DepthOf(thing.Node, view));
            _seen.Add(entry);
        }

        foreach (ref var group in CollectionsMarshal.AsSpan(_groups)[1..])
            (group.Order, group.Depth) = (group.Sorting.Order, DepthOf(group.Sorting.Node, view));
        CollectionsMarshal.AsSpan(_seen).Sort(_compare);
    }

    public static bool IsSeen(Drawable thing, Camera camera, in ViewVolume volume) =>
        (camera.LayerMask >> thing.Node.Layer & 1) != 0 && volume.Touches(thing.Bounds) && thing.ShowsTo(camera)
        && (camera.Subject == null || thing.Node.IsBelow(camera.Subject));

    /// <summary>The box around all that the camera sees and that throws shadows; none when nothing does.</summary>
    public Bounds? ShadowCasters(Camera camera)
    {
        var surroundings = Light.Surroundings;
        if (surroundings.ShadowSoftness <= 0)
            return null;
        Bounds? all = null;
        foreach (ref readonly var entry in Seen)
        {
            if (entry.Thing is not Model { CastsShadow: true } model)
                continue;
            var bounds = model.Bounds;
            if (Vector3.Distance(bounds.Center, camera.Node.Position) < surroundings.ShadowReach)
                all = all?.Including(bounds) ?? bounds;
        }

        return all;
    }

    private int Compare(Entry one, Entry other)
    {
        if (one.Group == other.Group)
            return Compare(one.Order, one.Depth, one.Index, other.Order, other.Depth, other.Index);

        // Things in different groups stand where their outermost different groups stand.
        var (oneKey, otherKey) = (new Key(one.Order, one.Depth, one.Index), new Key(other.Order, other.Depth, other.Index));
        var (oneGroup, otherGroup) = (one.Group, other.Group);
        while (oneGroup != otherGroup)
        {
            if (_groups[oneGroup].Level >= _groups[otherGroup].Level)
                (oneKey, oneGroup) = Outwards(oneGroup);
            else
                (otherKey, otherGroup) = Outwards(otherGroup);
        }

        return Compare(oneKey.Order, oneKey.Depth, oneKey.Index, otherKey.Order, otherKey.Depth, otherKey.Index);
    }

    private static int Compare(int order, float depth, int index, int otherOrder, float otherDepth, int otherIndex) =>
        order != otherOrder ? order.CompareTo(otherOrder) : depth != otherDepth ? otherDepth.CompareTo(depth)
        : index.CompareTo(otherIndex);

    /// <summary>Rounded, so that things in one plane count as equally far, however it is turned.</summary>
    private static float DepthOf(Node node, in Matrix4x4 view) =>
        MathF.Round(Vector3.Transform(node.Position, view).Z * 1024);

    private (Key Key, int Group) Outwards(int group)
    {
        var inner = _groups[group];
        return (new(inner.Order, inner.Depth, inner.Index), inner.Outer);
    }

    private void VisitAll(SceneTree tree)
    {
        _all.Clear();
        _camerasInTree.Clear();
        Light.Clear();
        Masks.Clear();
        OnCanvases.Clear();
        _groups.Clear();
        _groups.Add(default);
        for (var scene = 0; scene < tree.Scenes.Count; scene++)
        {
            var roots = tree.Scenes[scene].Roots;
            for (var i = 0; i < roots.Count; i++)
                Visit(roots[i], 0, isOnScreen: false);
        }
    }

    private void Visit(Node node, int group, bool isOnScreen)
    {
        if (!node.IsActive || node.IsDestroyed)
            return;
        var components = node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is SortingGroup { IsRunning: true } sorting)
            {
                _groups.Add(new(group, _groups[group].Level + 1, 0, 0, _all.Count, sorting));
                group = _groups.Count - 1;
            }
        }

        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].IsRunning)
                continue;
            switch (components[i])
            {
                case Drawable thing when !isOnScreen:
                    _all.Add(new(thing, group, 0, 0, _all.Count));
                    break;
                case Drawable thing:
                    OnCanvases.Add(thing);
                    break;
                case Camera camera:
                    _camerasInTree.Add(camera);
                    break;
                case Light light:
                    Light.Add(light);
                    break;
                case SpriteMask mask:
                    Masks.Add(mask);
                    break;
                case Surroundings surroundings:
                    Light.Add(surroundings);
                    break;
            }
        }

        // A canvas in front of its camera draws whatever is below it, in the order of its tree.
        isOnScreen |= node.Find<Canvas>() is { IsRunning: true, StandsInWorld: false };
        for (var i = 0; i < node.Children.Count; i++)
            Visit(node.Children[i], group, isOnScreen);
    }

    internal record struct Entry(Drawable Thing, int Group, int Order, float Depth, int Index);

    private record struct Group(int Outer, int Level, int Order, float Depth, int Index, SortingGroup Sorting);

    private readonly record struct Key(int Order, float Depth, int Index);
}
