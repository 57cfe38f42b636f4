using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.GardenAr.Garden;

/// <summary>
/// The first step of planting: packets on a clothesline without an end. The one that rests in the middle can be opened.
/// </summary>
public sealed class GardeningSeedSelection : Component
{
    private const float UnitsPerClick = 500;
    private const float SlowingDistance = 500;
    private const float RestingDistance = 10;
    private const float SecondsBeforeHint = 10;

    private readonly List<GardeningSeedPacket> _activeSeedPackets = [];
    private readonly List<GardeningSeedPacket> _inactiveSeedPackets = [];
    private GardeningSeedPacket? _currentSeedPacket;

    /// <summary>The packet that is on its way to the middle, because it was tapped.</summary>
    private GardeningSeedPacket? _tappedSeedPacket;
    private KivTween.Set? _sliding;
    private GardenHints? _hints;
    private bool _isFinished;
    private bool _isDragging;
    private float _dragSpeed;
    private float _clickTimer = UnitsPerClick;

    /// <summary>Points of the line from left to right. What leaves at one end comes back at the other.</summary>
    public required IReadOnlyList<Node> SeedPositions { get; set; }

    /// <summary>Where packets hang at first; there are never more of them on the line.</summary>
    public required IReadOnlyList<Node> SeedStartPositions { get; set; }
    public required IReadOnlyList<GardeningSeedPacket> SeedPackets { get; set; }
    public required Node Center { get; set; }
    public required Node Line { get; set; }

    public required Camera Camera { get; set; }

    /// <summary>Hears of swipes beside the packets.</summary>
    public required PointerEvents DragEventTrigger { get; set; }

    /// <summary>In units a frame; below it the line looks for its place.</summary>
    public float MinimumSpeed { get; set; } = 60;
    public Action<GardeningSeedType>? OnSelectSeedCallback { get; set; }

    private GardenHints Hints => _hints ??= new(this, () => Camera);

    public void Open()
    {
        Line.UseBox().Place = new(0, 12);
        // A finger may still have been pulling at the line when it went away, and nothing has told that it was lifted.
        _isFinished = _isDragging = false;
        Node.IsSwitchedOn = true;
        _sliding?.Kill();
        _sliding = Tween.CreateSet("seed_selection_drop");
        _sliding.AddTrack(0).AddWait(0.5f, () => this.PlayOwnSound("Gardening_Clothesline_Whoosh"));
        _sliding.AddTrack(0).AddUIMoveTo(Line, Vector2.Zero, 0.5f, EaseType.EaseOutCubic);
        _sliding.Play();
        foreach (var packet in SeedPackets)
            packet.Reset();
        Hints.After(SecondsBeforeHint, ShowTap);
    }

    public void Close(bool isInstant)
    {
        _sliding?.Kill();
        Hints.Cancel();
        if (isInstant)
        {
            // Seeds that are still falling are planted nowhere.
            foreach (var packet in SeedPackets)
                packet.Reset();
            Node.IsSwitchedOn = false;
            return;
        }

        _sliding = Tween.CreateSet("seed_selection_lift", () => Node.IsSwitchedOn = false);
        _sliding.AddTrack(0).AddUIMoveTo(Line, new(0, 12), 0.5f, EaseType.EaseInCubic);
        _sliding.Play();
    }

    /// <summary>Hangs up what the child may plant, the first packet in the middle.</summary>
    public void SetupSeedPackets()
    {
        foreach (var packet in SeedPackets)
        {
            packet.Node.IsSwitchedOn = packet.IsReleased && _activeSeedPackets.Count < SeedStartPositions.Count;
            if (!packet.IsReleased)
                continue;
            (packet.OnDragCallback, packet.OnDragBeginCallback, packet.OnDragEndCallback, packet.OnSelectCallback) =
                (DragSeed, DragStart, DragEnd, OnSelectSeed);
            if (!packet.Node.IsSwitchedOn)
                _inactiveSeedPackets.Add(packet);
            else
                _activeSeedPackets.Insert(_activeSeedPackets.Count % 2 == 0 ? 0 : _activeSeedPackets.Count, packet);
        }

        for (var i = 0; i < _activeSeedPackets.Count; i++)
            _activeSeedPackets[i].Node.Position = SeedStartPositions[i].Position;
        _currentSeedPacket = GetCenterPacket();
    }

    public GardeningSeedPacket? GetCenterPacket() => _activeSeedPackets.MinBy(packet => MathF.Abs(FromCenter(packet)));

    public void DragStart() => _isDragging = true;
    public void DragEnd() => _isDragging = false;

    public void DragSeed(float delta)
    {
        if (_isFinished)
            return;
        (_dragSpeed, _currentSeedPacket, _tappedSeedPacket) = (delta, null, null);
        SlidePackets(delta);
    }

    public void OnSelectSeed(GardeningSeedPacket packet)
    {
        if (packet == _currentSeedPacket)
        {
            ConfirmSelection();
            return;
        }

        if (_isFinished)
            return;
        (_currentSeedPacket, _tappedSeedPacket) = (null, packet);
        this.PlayOwnSound("Gardening_Clothesline_Whoosh");
        _dragSpeed = SpeedTo(packet);
        SlidePackets(_dragSpeed);
    }

    public void ConfirmSelection()
    {
        if (!Node.IsActive || _isFinished || _currentSeedPacket == null)
            return;
        this.PlayOwnSound("Gardening_Clothesline_Scrub");
        _isFinished = true;
        Hints.Cancel();
        _currentSeedPacket.Open(OnSelectSeedCallback);
    }

    public void SlidePackets(float delta)
    {
        if (_isFinished)
            return;
        _clickTimer -= MathF.Min(MathF.Abs(delta), 100);
        if (_clickTimer <= 0)
        {
            _clickTimer += UnitsPerClick;
            this.PlayOwnSound("Gardening_Clothesline_Scrub");
        }

        // A packet that comes in at one end takes the place in the list of the one that has gone out at the other. In this order
        // each place is still visited only once.
        for (var i = 0; i < _activeSeedPackets.Count; i++)
            Slide(delta >= 0 ? i : _activeSeedPackets.Count - 1 - i, delta);
    }

    protected override void OnStart()
    {
        Listen(DragEventTrigger.BeginDrag, DragStart);
        Listen(DragEventTrigger.Drag, OnDrag);
        Listen(DragEventTrigger.EndDrag, DragEnd);
        SetupSeedPackets();
    }

    protected override void Update()
    {
        if (_currentSeedPacket != null || _isDragging || _isFinished || _activeSeedPackets.Count == 0)
            return;
        if (_tappedSeedPacket is { } tapped)
        {
            _dragSpeed = SpeedTo(tapped);
            if (MathF.Abs(FromCenter(tapped)) < RestingDistance)
                (_currentSeedPacket, _tappedSeedPacket) = (tapped, null);
        }
        else if (MathF.Abs(_dragSpeed) > MinimumSpeed)
        {
            var slower = _dragSpeed - 3 * _dragSpeed * Clock.DeltaSeconds;
            _dragSpeed = MathF.Abs(slower) < MinimumSpeed ? MathF.CopySign(MinimumSpeed, _dragSpeed) : slower;
        }
        else
        {
            SeekCenter();
        }

        SlidePackets(_dragSpeed);
    }

    protected override void OnDestroyed() => _hints?.Cancel();

    private void ShowTap()
    {
        this.PlayOwnSound("Gardening_Tap_Packet");
        if (GetCenterPacket() is { } packet)
            Hints.Tap(packet.Packet.Position with { X = Center.Position.X });
    }

    private void OnDrag(PointerEvent pointer) => DragSeed(pointer.Movement.X);
    private float FromCenter(GardeningSeedPacket packet) => packet.Node.Position.X - Center.Position.X;
    private float SpeedTo(GardeningSeedPacket packet) => -FromCenter(packet) * 0.07f;

    private void SeekCenter()
    {
        if (NearestComing() is not { } target)
        {
            target = GetCenterPacket()!;
            _dragSpeed = MinimumSpeed;
        }

        var distance = MathF.Abs(FromCenter(target));
        if (distance < RestingDistance)
            _currentSeedPacket = target;
        else
            _dragSpeed = MathF.CopySign(1 + MathF.Min(distance / SlowingDistance, 1) * (MinimumSpeed - 1), _dragSpeed);
    }

    private GardeningSeedPacket? NearestComing()
    {
        GardeningSeedPacket? nearest = null;
        for (var i = 0; i < _activeSeedPackets.Count; i++)
        {
            var packet = _activeSeedPackets[i];
            if (FromCenter(packet) >= 0 != _dragSpeed >= 0
                && (nearest == null || MathF.Abs(FromCenter(packet)) < MathF.Abs(FromCenter(nearest))))
                nearest = packet;
        }

        return nearest;
    }

    private void Slide(int index, float delta)
    {
        var packet = _activeSeedPackets[index];
        var place = packet.Node.Position;
        place.X += delta;
        var (first, last) = (SeedPositions[0].Position.X, SeedPositions[^1].Position.X);
        if (delta < 0 && place.X < first)
            (packet, place.X) = (Replace(packet, comesFromLeft: false), last + (place.X - first));
        else if (delta >= 0 && place.X > last)
            (packet, place.X) = (Replace(packet, comesFromLeft: true), first + (place.X - last));

        for (var i = 1; i < SeedPositions.Count; i++)
        {
            var (left, right) = (SeedPositions[i - 1].Position, SeedPositions[i].Position);
            if (place.X <= left.X || place.X >= right.X)
                continue;
            place.Y = float.Lerp(left.Y, right.Y, (place.X - left.X) / (right.X - left.X));
            break;
        }

        packet.Node.Position = place;
        packet.SetSway(delta * -0.05f);
    }

    /// <summary>Takes a packet off one end of the line, and hangs the next one up at the other.</summary>
    private GardeningSeedPacket Replace(GardeningSeedPacket gone, bool comesFromLeft)
    {
        gone.Node.IsSwitchedOn = false;
        _activeSeedPackets.Remove(gone);
        _inactiveSeedPackets.Insert(comesFromLeft ? 0 : _inactiveSeedPackets.Count, gone);
        var next = _inactiveSeedPackets[comesFromLeft ? ^1 : 0];
        _inactiveSeedPackets.Remove(next);
        _activeSeedPackets.Insert(comesFromLeft ? 0 : _activeSeedPackets.Count, next);
        next.Node.IsSwitchedOn = true;
        next.SwaySpeed = gone.SwaySpeed;
        return next;
    }
}
