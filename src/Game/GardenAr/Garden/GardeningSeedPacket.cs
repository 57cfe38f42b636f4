/*
 * Turns what a finger does to a packet into callbacks, swings the packet on its peg, and plays its
 * tearing with the seeds falling out. GardeningSeedSelection sets the callbacks, moves the packet
 * along the line and calls SetSway as it does so; LateUpdate then turns that push into an angle.
 * OnCreated must have run before Reset or Open, since both rely on the scale stored there, and
 * Reset on the places of the seeds too. Open plays one set of tweens and reports the type when it
 * ends; Reset stops that set.
 */
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.GardenAr.Garden;

/// <summary>A packet of seeds that hangs on the clothesline and sways when it is pushed.</summary>
public sealed class GardeningSeedPacket : Component
{
    private Vector3[] _seedOriginalPositions = [];
    private KivTween.Set? _opening;
    private float _scale = 1;
    /// <summary>
    /// True from the first real slip of the finger until the drag ends, and while it is, a click
    /// selects nothing.
    /// </summary>
    private bool _isDragging;
    /// <summary>
    /// Holds for one frame only: SetSway sets it and LateUpdate clears it.
    /// </summary>
    private bool _isMoving;

    public required Node Packet { get; set; }
    public required Node TornPacket { get; set; }
    public required Node OpenEffect { get; set; }
    public required IReadOnlyList<GardeningSeed> Seeds { get; set; }
    public GardeningSeedType Type { get; set; }

    /// <summary>Its height is where the seeds fall to.</summary>
    public required Node DropToPosition { get; set; }
    public required PointerEvents EventTrigger { get; set; }

    /// <summary>Where the peg holds it.</summary>
    public required Node RotationPoint { get; set; }
    public float MaxSway { get; set; } = 55;
    public float SwaySpeed { get; set; }

    /// <summary>The child may plant it.</summary>
    public bool IsReleased =>
        Managers.AssetManager.IsReleased(Type.ToString(), AssetManager.AssetSetType.Gardening)
        && Managers.AssetManager.IsEarned(Type.ToString(), AssetManager.AssetSetType.Gardening);

    public Action<float>? OnDragCallback { get; set; }
    public Action? OnDragBeginCallback { get; set; }
    public Action? OnDragEndCallback { get; set; }
    public Action<GardeningSeedPacket>? OnSelectCallback { get; set; }

    public void OnSelect()
    {
        if (!_isDragging)
            OnSelectCallback?.Invoke(this);
    }

    public void OnBeginDrag()
    {
        _isDragging = true;
        OnDragBeginCallback?.Invoke();
    }

    public void OnDrag(PointerEvent eventData)
    {
        var way = eventData.Movement;
        if (!_isDragging)
        {
            // Small fingers slip when they tap.
            if (!PointerRouter.HasSlipped(eventData))
                return;
            // The whole way since the press, so that the line catches up with what was held back
            // while the finger had not yet slipped.
            way = eventData.Position - eventData.PressPosition;
            // Down must outweigh sideways: a way of (30, -50) opens the packet, while (-60, -50)
            // pulls the line.
            if (-way.Y > MathF.Abs(way.X))
            {
                // Whoever pulls it down into the pot wants its seeds.
                (eventData.DragTarget, eventData.MayClick) = (null, false);
                OnSelect();
                return;
            }

            OnBeginDrag();
        }

        OnDragCallback?.Invoke(way.X);
    }

    public void OnEndDrag()
    {
        // OnDisabled comes through here as well, so the end is told only for a drag that has
        // begun, and only once.
        if (!_isDragging)
            return;
        _isDragging = false;
        OnDragEndCallback?.Invoke();
    }

    /// <summary>Whole again, with all its seeds.</summary>
    public void Reset()
    {
        // Otherwise a packet that is still opening would go on moving the seeds that are put back
        // below.
        _opening?.Kill();
        _isDragging = false;
        Node.LocalScale = new(_scale);
        Packet.IsSwitchedOn = true;
        TornPacket.IsSwitchedOn = OpenEffect.IsSwitchedOn = false;
        for (var i = 0; i < Seeds.Count; i++)
        {
            Seeds[i].Node.LocalPosition = _seedOriginalPositions[i];
            Seeds[i].Node.IsSwitchedOn = false;
            Seeds[i].Reset();
        }
    }

    /// <summary>Tears, and lets its seeds fall.</summary>
    public void Open(Action<GardeningSeedType>? callback)
    {
        this.PlayOwnSound("Gardening_Seed_Packet_Open");
        // The callback waits for the longest track. The third seed starts after 0.7 to 1 second,
        // falls for half a second and rests for one, so the type is told after 2.2 seconds at the
        // earliest.
        _opening = Tween.CreateSet("drop_seed", () => callback?.Invoke(Type));
        Node.LocalScale = new(_scale * 0.9f);
        var tearing = _opening.AddTrack(0);
        tearing.AddScaleTo(Node, _scale * 1.3f, 0.15f, EaseType.EaseInCubic, () =>
        {
            TornPacket.IsSwitchedOn = OpenEffect.IsSwitchedOn = true;
            Packet.IsSwitchedOn = false;
        });
        tearing.AddScaleTo(Node, _scale, 0.15f, EaseType.EaseOutCubic);
        for (var i = 0; i < Seeds.Count; i++)
            Drop(Seeds[i].Node, i);
        _opening.Play();
    }

    public void SetSway(float swaySpeed)
    {
        _isMoving = true;
        // The random factor keeps neighbours from swinging alike. A slide of 60 units arrives here
        // as -3 and changes the speed by -0.9 to -4.5.
        SwaySpeed = Math.Clamp(SwaySpeed + Chance.Range(0.3f, 1.5f) * swaySpeed, -MaxSway, MaxSway);
    }

    protected override void OnCreated()
    {
        _scale = Node.LocalScale.X;
        _seedOriginalPositions = [.. Seeds.Select(seed => seed.Node.LocalPosition)];
        Listen(EventTrigger.Drag, OnDrag);
        Listen(EventTrigger.EndDrag, OnEndDrag);
        Listen(EventTrigger.Click, OnSelect);
    }

    // Pulled off the end of the line it would not hear that the finger lets go, and the line would stand still.
    protected override void OnDisabled() => OnEndDrag();

    protected override void LateUpdate()
    {
        var angle = Angles.Difference(0, RotationPoint.WorldAngles.Z);
        // A packet that is not being pushed may take a larger share, and so comes to rest sooner.
        var share = Chance.Range(4f, _isMoving ? 5.5f : 15) * Clock.DeltaSeconds;
        // With speed 40, angle 0 and a share of 0.1 the speed drops to 36 and the angle grows to
        // 3.6; the pull back to upright then leaves 3.24. From a speed of 50 on there is no such
        // pull.
        SwaySpeed -= share * SwaySpeed;
        angle = Math.Clamp(angle + share * SwaySpeed, -MaxSway, MaxSway);
        if (MathF.Abs(SwaySpeed) < 50)
            angle -= share * angle;
        RotationPoint.WorldAngles = new(0, 0, angle);
        _isMoving = false;
    }

    private void Drop(Node seed, int index)
    {
        seed.IsSwitchedOn = true;
        // Track 0 belongs to the tearing. With three seeds the falls take 1 to 3 and the tumbling
        // 4 to 6, so no two movements queue up behind each other.
        var falling = _opening!.AddTrack(index + 1);
        falling.AddWait(0.3f + index * Chance.Range(0.2f, 0.35f));
        falling.AddMoveTo(seed, seed.Position with { Y = DropToPosition.Position.Y }, 0.5f, EaseType.Linear,
            () => seed.IsSwitchedOn = false);
        falling.AddWait(1);
        var tumbling = _opening.AddTrack(index + 1 + Seeds.Count);
        tumbling.AddWait(0.3f);
        tumbling.AddLocalRotateTo(seed, new(0, 0, Chance.Range(-360f, 360f)), 0.7f, EaseType.Linear);
    }
}
