namespace Pelmora.WorldProps.Soccer;

/// <summary>
/// The ball of a pitch, whose parent stands on the centre spot. Whoever touches it kicks it, more or less at a goal.
/// </summary>
public sealed class SoccerBallPetInteractable : Touchable, ITriggerEnter, ITriggerStay
{
    private const float KickSpeed = 2.5f;
    private const float DribbleSpeed = 2;
    private const float GoalBias = 0.8f;
    private const float Gravity = 1.5f;
    private const float Friction = 0.8f;
    private const float SecondsBetweenKicks = 0.4f;

    private Vector3 _direction;
    private double _heardAt = double.NegativeInfinity;
    private float _speed;
    private bool _isPushedRight;
    private bool _isStroked;

    public required SoccerPetInteractable SoccerPetInteractable { get; set; }

    /// <summary>Heard when a pet gets to it.</summary>
    public SoundId KickSound { get; set; }

    public void Reset() => (Node.LocalPosition, _speed) = (Vector3.Zero, 0);

    public void OnTriggerEnter(Collider other)
    {
        if (other.Find<PetDrag>() is not { } drag)
            return;
        Kick(drag.Pet, KickSpeed);
        // It may be stuck between two pets.
        if (Clock.Seconds - _heardAt < SecondsBetweenKicks)
            return;
        _heardAt = Clock.Seconds;
        this.PlayHere(KickSound);
    }

    public void OnTriggerStay(Collider other)
    {
        if (other.Find<PetDrag>() is { } drag)
            Kick(drag.Pet, DribbleSpeed);
    }

    public void Kick(Character pet, float speed)
    {
        var goal = SoccerPetInteractable.IsInLeftTeam(pet) ? SoccerPetInteractable.LeftGoal : SoccerPetInteractable.RightGoal;
        Roll((Node.Position - pet.Node.Position).Direction, goal, speed);
    }

    /// <summary>A finger on its left side sends it to the right, and the other way round.</summary>
    public override void Tap(Vector2 position, Vector3 hitPoint)
    {
        // A short stroke counts as a tap too, and has already kicked it.
        if (!_isStroked)
            Push(position, WorldEnvironment.S_Env_Camera!.WorldToScreen(Node.Position).X - position.X);
    }

    /// <summary>One up or down moves the view.</summary>
    public override bool AnswersStroke(Vector2 way) => MathF.Abs(way.X) >= MathF.Abs(way.Y);

    public override void StartDrag(Vector2 position)
    {
        Push(position, InputState.Current.Pointer.X - position.X);
        _isStroked = true;
    }

    public override void EndDrag(Vector2 position) => _isStroked = false;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        var (left, right) = (SoccerPetInteractable.LeftGoal, SoccerPetInteractable.RightGoal);
        var away = _isPushedRight ? Vector3.UnitX : -Vector3.UnitX;
        Roll(away, Vector3.Dot(away, left.Node.Position - right.Node.Position) > 0 ? left : right, KickSpeed);
    }

    protected override void Update()
    {
        if (_speed <= 0)
            return;
        var seconds = Clock.DeltaSeconds;
        _direction.Y = Node.LocalPosition.Y > 0 ? _direction.Y - Gravity * seconds : MathF.Max(_direction.Y, 0);
        Node.Position += _direction * (_speed * seconds);
        if (Vector3.Cross(Vector3.UnitY, _direction).Direction is var axle && axle != Vector3.Zero)
            Node.Rotation = Quaternion.CreateFromAxisAngle(axle, _speed * seconds * MathF.PI) * Node.Rotation;
        _speed -= Friction * seconds;
    }

    private void Push(Vector2 position, float way)
    {
        _isPushedRight = way > 0;
        base.Tap(position, Node.Position);
    }

    private void Roll(Vector3 away, SoccerGoalPetInteractable goal, float speed)
    {
        var home = (goal.Node.Position - Node.Position).Direction;
        _direction = (away + GoalBias * home).Level.Direction with { Y = 0.8f * _direction.Y + 0.2f };
        _speed = MathF.Max(_speed, speed);
    }
}
