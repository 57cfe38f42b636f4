using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Floors;

/// <summary>Walks over the floors to wherever it is sent, around blockers and other walkers. It never turns its node.</summary>
public sealed class FloorWalker : Component
{
    private readonly List<Vector3> _corners = [];
    private int _next;
    private int _mapVersion;
    private float _pace;
    private Vector3 _place;
    private Vector3 _placeOfNode;

    /// <summary>In units a second, once it is going.</summary>
    public float Speed { get; set; } = 3.5f;

    /// <summary>How much faster or slower it gets in a second.</summary>
    public float Acceleration { get; set; } = 8;

    /// <summary>Others keep this far away from its middle when they pass.</summary>
    public float Radius { get; set; } = 0.5f;

    /// <summary>It has arrived when it is this near.</summary>
    public float StoppingDistance { get; set; }

    /// <summary>The areas that it may enter, as a mask.</summary>
    public int Areas { get; set; } = FloorMap.AllAreas;

    /// <summary>Whether the node goes along.</summary>
    public bool MovesNode { get; set; } = true;

    /// <summary>Stands still and keeps its destination.</summary>
    public bool IsStopped { get; set; }

    public bool IsOnFloor { get; private set; }
    public Vector3 Velocity { get; private set; }
    public Vector3 Destination { get; private set; }

    /// <summary>True until it has arrived.</summary>
    public bool HasPath => _next < _corners.Count;

    /// <summary>Where it stands, which is the node's place as long as it moves that.</summary>
    public Vector3 NextPosition
    {
        get => _place;
        set => Warp(value);
    }

    /// <summary>The way that is left; 0 when it has arrived.</summary>
    public float RemainingDistance
    {
        get
        {
            var (distance, from) = (0f, _place);
            for (var i = _next; i < _corners.Count; i++)
            {
                distance += Vector3.Distance(from, _corners[i]);
                from = _corners[i];
            }

            return distance;
        }
    }

    /// <summary>
    /// Sends it to a place, or as near as it can get. False when it stands on no floor, or when the way does not lead all the
    /// way.
    /// </summary>
    public bool GoTo(Vector3 place)
    {
        Destination = place;
        if (!IsOnFloor)
            return false;
        var isWhole = FloorMap.Current.FindPath(_place, place, _corners, Areas);
        _next = 0;
        _mapVersion = FloorMap.Current.Version;
        return isWhole;
    }

    /// <summary>Forgets where it was going.</summary>
    public void Halt()
    {
        _corners.Clear();
        _next = 0;
        Destination = _place;
        StandStill();
    }

    /// <summary>Puts it onto the floor at a place, without a way in between. False when there is none.</summary>
    public bool Warp(Vector3 place)
    {
        var floor = FloorMap.Current.Nearest(place, MathF.Max(Radius, FloorMap.ReachOfFloor), Areas);
        IsOnFloor = floor != null;
        _place = floor ?? place;
        Halt();
        if (IsOnFloor && MovesNode)
            Node.Position = _place;
        _placeOfNode = Node.Position;
        return IsOnFloor;
    }

    protected internal override void OnEnabled()
    {
        FloorMap.Current.Walkers.Add(this);
        Warp(Node.Position);
    }

    protected internal override void OnDisabled()
    {
        FloorMap.Current.Walkers.Remove(this);
        Halt();
        IsOnFloor = false;
    }

    protected internal override void Update()
    {
        // Somebody has moved it, or there was no floor to stand on yet.
        if (MovesNode && Node.Position != _placeOfNode || !IsOnFloor)
            StartFrom(Node.Position);
        if (_mapVersion != FloorMap.Current.Version)
            CheckWay();
        if (IsStopped || !HasPath)
        {
            StandStill();
            return;
        }

        var before = _place;
        var seconds = App.Current.Clock.DeltaSeconds;
        Walk(seconds);
        Velocity = seconds > 0 ? (_place - before) / seconds : Vector3.Zero;
        if (!MovesNode)
            return;
        Node.Position = _place;
        _placeOfNode = Node.Position;
    }

    private void StartFrom(Vector3 place)
    {
        var (wasGoing, destination) = (HasPath, Destination);
        if (Warp(place) && wasGoing)
            GoTo(destination);
    }

    private void StandStill() => (_pace, Velocity) = (0, Vector3.Zero);

    private void Walk(float seconds)
    {
        var toGo = RemainingDistance - StoppingDistance;
        if (toGo <= 0.001f)
        {
            _next = _corners.Count;
            return;
        }

        // Slow enough to stand still at the end.
        _pace = MathF.Min(MathF.Min(_pace + Acceleration * seconds, Speed), MathF.Sqrt(2 * Acceleration * toGo) + 0.05f);
        var step = MathF.Min(_pace * seconds, toGo);
        while (HasPath && step > 0)
        {
            var way = _corners[_next] - _place;
            var length = way.Length();
            if (length > step)
            {
                _place += way / length * step;
                break;
            }

            _place = _corners[_next++];
            step -= length;
        }

        if (HasPath && toGo > Radius * 3)
            GiveWay(seconds);
        if (FloorMap.Current.Nearest(_place, FloorMap.ReachOfFloor, Areas) is { } floor)
            _place.Y = floor.Y;
    }

    /// <summary>Two walkers that meet pass each other on the right.</summary>
    private void GiveWay(float seconds)
    {
        var ahead = Vector3.Normalize(_corners[_next] - _place);
        var right = Vector3.Cross(Vector3.UnitY, ahead);
        var aside = Vector3.Zero;
        foreach (var other in FloorMap.Current.Walkers)
        {
            var offset = other._place - _place;
            var nearness = 1 - offset.Length() / (Radius + other.Radius);
            if (other != this && nearness > 0 && Vector3.Dot(offset, ahead) > 0)
                aside += right * nearness;
        }

        if (aside == Vector3.Zero)
            return;
        var place = _place + aside * Speed * 2 * seconds;
        if (FloorMap.Current.IsClear(_place, place, Areas) && FloorMap.Current.IsClear(place, _corners[_next], Areas))
            _place = place;
    }

    /// <summary>Something has opened or closed: goes on if it can, or looks for another way.</summary>
    private void CheckWay()
    {
        _mapVersion = FloorMap.Current.Version;
        if (FloorMap.Current.Nearest(_place, MathF.Max(Radius, FloorMap.ReachOfFloor), Areas) is not { } floor)
        {
            IsOnFloor = false;
            return;
        }

        if (!HasPath)
            return;
        var from = floor;
        for (var i = _next; i < _corners.Count; i++)
        {
            if (!FloorMap.Current.IsClear(from, _corners[i], Areas))
            {
                GoTo(Destination);
                return;
            }

            from = _corners[i];
        }
    }
}
