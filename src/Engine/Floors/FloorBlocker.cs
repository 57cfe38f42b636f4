using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Floors;

/// <summary>A box that nobody walks through while it is switched on. It may move.</summary>
public sealed class FloorBlocker : Component
{
    private readonly List<int> _spots = [];
    private int _placeVersion;

    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>How far the middle of a walker keeps away, so that its belly does not go through.</summary>
    public float Margin { get; set; } = 0.3f;

    /// <summary>The spots that it blocks.</summary>
    internal List<int> Spots => _spots;

    /// <summary>The box in the world outside of which it is in nobody's way.</summary>
    internal Bounds Bounds
    {
        get
        {
            var box = new Bounds(Center, Size).Transformed(Node.WorldMatrix);
            return box with { Size = box.Size + new Vector3(Margin * 2) };
        }
    }

    /// <summary>True when it was moved since the last time.</summary>
    internal bool HasMoved()
    {
        var hasMoved = _placeVersion != Node.PlaceVersion;
        _placeVersion = Node.PlaceVersion;
        return hasMoved;
    }

    /// <summary>Where it stands now, for many questions.</summary>
    internal Footprint Footprint => new(
        Node.ToWorld(Center), Quaternion.Inverse(Node.Rotation), Size * Vector3.Abs(Node.WorldScale) / 2 + new Vector3(Margin));

    protected internal override void OnEnabled() => FloorMap.Current.Add(this);
    protected internal override void OnDisabled() => FloorMap.Current.Remove(this);
}

/// <summary>The room that a blocker takes, with its margin.</summary>
internal readonly record struct Footprint(Vector3 Middle, Quaternion TurnBack, Vector3 Reach)
{
    /// <summary>Whether it is in the way of somebody at a place.</summary>
    public bool Covers(Vector3 place) => Vector3.LessThanAll(Vector3.Abs(Vector3.Transform(place - Middle, TurnBack)), Reach);
}
