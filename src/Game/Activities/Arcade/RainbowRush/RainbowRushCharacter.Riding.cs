/*
 * Moves the runner along the slide, drops it into holes, holds it at walls and turns a drag into a
 * lean. Each Update begins with RecoverFromFall, goes on to Ride unless a pause is running, and
 * ends with Steer and Lean. Ride gets the next place from the slide through GoOn, and PlaceAt
 * moves the node there. Steer changes only the rotation aimed at; Lean then eases the shown one
 * towards it, and has to come after the node has moved because it hangs the pet on the node's new
 * place.
 */
using Pelmora.Activities.Arcade.RainbowRush.Contents;

namespace Pelmora.Activities.Arcade.RainbowRush;

// How the pet gets along the slide, through holes and against walls, and how the child steers it.
public sealed partial class RainbowRushCharacter
{
    private const float FallSeconds = 1;
    /// <summary>
    /// Over FallSeconds this takes the pet about 35 units down, until IsFalling is set back to
    /// false.
    /// </summary>
    private const float FallSpeed = 35;
    private const float HoleRadius = 2;
    private const float WallRadius = 1;
    private const float WidestLean = 60;

    /// <summary>More than any hole is long.</summary>
    private const int MostSteppingOver = 400;

    /// <summary>What moves the runner farther than this in one frame is no ride, and the pet is seen to follow.</summary>
    private const float LongestStep = 1.2f;

    /// <summary>
    /// Both overlap queries write into this one buffer, so its entries count only up to the number
    /// the latest query returned.
    /// </summary>
    private readonly Collider[] _near = new Collider[16];
    private Vector3 _position;
    private Vector3 _previousPosition;
    private Vector3 _petRotation;
    private Vector3 _petCurrentRotation;

    /// <summary>From the runner to where the pet still is.</summary>
    private Vector3 _catchUp;
    private Vector2 _previousInputPosition;
    private bool _isDragging;
    private bool _isFalling;
    private float _fallTimer;
    private float _animatorBlendState = 0.5f;

    /// <summary>
    /// Setting true starts the timer that RecoverFromFall runs down. Setting false undoes the drop
    /// and puts the speed back to StartSpeed times Speed, which Reset relies on too.
    /// </summary>
    public bool IsFalling
    {
        get => _isFalling;
        set
        {
            _isFalling = value;
            Shadow.IsSwitchedOn = !value;
            if (value)
            {
                _fallTimer = FallSeconds;
                FillMeter.Jump();
                Managers.SoundManager.PlaySound("RainbowRushFallOffTrack");
                return;
            }

            PetScaler.LocalPosition = Vector3.Zero;
            CurrentSpeed = StartSpeed * Speed;
        }
    }

    public static bool IsInputStart => InputState.Current.Leading is { Phase: TouchPhase.Began } && !RainbowRushCamera.IsOverUI();
    public static bool IsInputEnd => InputState.Current.Leading is not { IsDown: true };

    public static Vector2 GetInputPosition() => InputState.Current.Pointer;

    /// <summary>
    /// Covers a share of what is left: 5 per second in a frame of 0.02 seconds goes a tenth of the
    /// way. The clamp keeps a long frame from overshooting the goal.
    /// </summary>
    private static float Approach(float from, float to, float perSecond) =>
        float.Lerp(from, to, Math.Clamp(perSecond * Clock.DeltaSeconds, 0, 1));

    private void RecoverFromFall()
    {
        if (_fallTimer <= 0)
            return;
        _fallTimer -= Clock.DeltaSeconds;
        if (_fallTimer > 0)
            return;
        // Has to come before the search below: Position is that of PetScaler, which still hangs
        // far under the slide until this lifts it back.
        IsFalling = false;
        FillMeter.RemoveAmount(0.25f);
        if (FillMeter.FillAmount > 0.01f)
            SetAnimationTrigger("Idle");
        // The check is made before each move, so the runner goes one step beyond the first place
        // that is clear of the hole.
        for (var step = 0; step < MostSteppingOver; step++)
        {
            var wasInHole = IsInHole(Position);
            MoveOn(20);
            if (!wasInHole)
                break;
        }

        if (!_isJumping)
            FillMeter.Splash();
    }

    private void MoveOn(float speed)
    {
        _position = Slide!.GetNextPosition(speed);
        PlaceAt(_position);
    }

    /// <summary>After a leap, the pet is seen to come after.</summary>
    private void PlaceAt(Vector3 place)
    {
        // Points back to the old place. Added to _catchUp, it leaves the pet where it was seen,
        // and Lean shrinks it to nothing.
        var way = Node.Position - place;
        if (way.Length() > LongestStep)
            _catchUp += way;
        Node.Position = place;
    }

    private void Ride()
    {
        if (!_isFalling)
            GoOn();
        if (_isStopping)
        {
            Camera.PullIn();
            return;
        }

        // Thrown back by a wall, it still looks ahead.
        if (_pauseTimer > 0)
        {
            // Otherwise the throw backwards would count as the way ahead on the next ride and turn
            // the pet round.
            _previousPosition = Node.Position;
            return;
        }

        var before = PetContainer.LocalAngles.Y;
        var way = Node.Position - _previousPosition;
        // A way of almost no length gives no direction, so the old heading stays.
        if (!_isFalling && way.LengthSquared() > 1e-8f)
            PetContainer.Rotation = Angles.Facing(way, Vector3.UnitY);
        var heading = PetContainer.LocalAngles;
        Camera.FollowUpdate(Angles.Difference(before, heading.Y));
        // Both rotations take the new heading at once but keep their own Z, so Lean has only the
        // lean left to ease.
        _petCurrentRotation = heading with { Z = _petCurrentRotation.Z };
        _petRotation = heading with { Z = _petRotation.Z };
        _previousPosition = Node.Position;
    }

    private void GoOn()
    {
        var before = _position;
        _position = Slide!.GetNextPosition(CurrentSpeed);
        // Pulls back by 0.05 and then by 0.55, so there are two tries at most, and 0.95 * 0.45,
        // about 0.43 of the step, is left after both. A wall of the meter's colour ends the loop
        // without a pull.
        for (var pullBack = 0.05f; pullBack <= 1 && CheckForWallHit(_position, out var color)
            && color != FillMeter.CurrentColor; pullBack += 0.5f)
            _position = Vector3.Lerp(_position, before, pullBack);

        // A wall of another colour has thrown it back already.
        if (_pauseTimer <= 0)
            PlaceAt(_position);
    }

    private void Steer()
    {
        // A press that begins over the controls never becomes a drag, even when it slides off
        // them.
        if (InputState.Current.Leading is { Phase: TouchPhase.Began })
            (_isDragging, _previousInputPosition) = (IsInputStart, GetInputPosition());
        _isDragging &= !IsInputEnd;
        if (!_isDragging || _pauseTimer > 0 || _isFalling || _isJumping || _isStopping)
            return;
        var position = GetInputPosition();
        var way = position.X - _previousInputPosition.X;
        _previousInputPosition = position;
        // A drag of 20 to the right adds 3 to the lean and takes the blend from 0.5 to 0.3. The
        // lean stays when the finger rests, while Lean brings the blend back to the middle.
        _petRotation.Z = Math.Clamp(_petRotation.Z + 0.15f * way, -WidestLean, WidestLean);
        _animatorBlendState = Math.Clamp(_animatorBlendState - 0.01f * way, 0, 1);
    }

    private void Lean()
    {
        Moves?.SetFloat("Slide", 1 - _animatorBlendState);
        _animatorBlendState = Approach(_animatorBlendState, 0.5f, 3);
        // Without paint, it glides down from the side of the pipe.
        if (_isStopping)
            _petRotation.Z = Approach(_petRotation.Z, 0, 5);
        _petCurrentRotation = Vector3.Lerp(_petCurrentRotation, _petRotation, Math.Clamp(20 * Clock.DeltaSeconds, 0, 1));
        PetContainer.LocalRotation = Angles.Turn(_petCurrentRotation);
        _catchUp = Vector3.Lerp(_catchUp, Vector3.Zero, Math.Clamp(8 * Clock.DeltaSeconds, 0, 1));
        PetContainer.Position = Node.Position + _catchUp;
    }

    private bool IsInHole(Vector3 position)
    {
        var count = PhysicsWorld.Current.OverlapBall(position, HoleRadius, _near);
        for (var i = 0; i < count; i++)
        {
            if (_near[i].Node.FindInParents<RainbowRushHole>() != null)
                return true;
        }

        return false;
    }

    /// <summary>A wall that has been met before still stands in the way until it is gone.</summary>
    private bool CheckForWallHit(Vector3 position, out RainbowRushSimpleColorName color)
    {
        var count = PhysicsWorld.Current.OverlapBall(position, WallRadius, _near);
        for (var i = 0; i < count; i++)
        {
            if (_near[i].Node.FindInParents<RainbowRushWall>() is not { } wall)
                continue;
            color = wall.Color;
            // Has an effect on every call, so this is no mere question. HitWall listens for the
            // wall signal and may move the node and start the pause that GoOn and Ride look for
            // afterwards.
            wall.Hit();
            return true;
        }

        // Only fills the out parameter; the colour means something only when the result is true.
        color = RainbowRushSimpleColorName.White;
        return false;
    }
}
