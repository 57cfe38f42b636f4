using Pelmora.Engine.Animation;

namespace Pelmora.World.Meadow;

/// <summary>A pet at home on the meadow: it does what it likes, answers to fingers and friends, and sleeps at night.</summary>
public sealed partial class MeadowPet : Tuned
{
    private const float LookSeconds = 0.4f;
    private const float FarthestLook = 5;
    private const float LookPast = 2.5f;
    private const float Gravity = 12;

    /// <summary>Where a finger holds it.</summary>
    private static readonly Vector3 Grip = new(0, 1.3f, 0);

    private CharacterAnimatorController? _moves;
    private HeadLookController? _look;
    private FrameTask? _day;
    private Node? _interest;
    private string _lastAnswer = "";
    private double _awakeUntil;

    /// <summary>Rises from it while it sleeps.</summary>
    public required Node Dreams { get; set; }

    /// <summary>Where it is, or will be soon.</summary>
    public Vector3 Destination { get; private set; }

    /// <summary>Has time for somebody else.</summary>
    public bool IsFree { get; private set; }

    /// <summary>Whom it is meeting right now.</summary>
    public MeadowPet? Friend { get; private set; }
    public bool IsEnabled { get; private set; } = true;
    public bool IsAttracted { get; private set; }
    public bool IsDragging { get; private set; }

    private static WorldEnvironment World => WorldEnvironment.S_World_Environment!;
    private Animator? Animator => _moves?.GetAnimator();

    /// <summary>Gets the body of a pet and begins its day.</summary>
    public void MoveIn(PetDefinition pet)
    {
        if (Managers.PetBuilder.InstantiatePet(pet, Node)?.FindInChildren<CharacterAnimatorController>() is not { } moves)
        {
            Log.Warning($"The pet '{pet.Id}' has no body that can walk; it stays at home.");
            Node.Destroy();
            return;
        }

        _moves = moves;
        _look = moves.Node.FindInParents<HeadLookController>();
        Node.LocalAngles = new(0, AngleToViewer(), 0);
        Destination = Node.Position;
        // Everybody sounds different, and always the same.
        Pitch = 0.85f + pet.Id.Sum(letter => letter) % 10 * 0.04f;
        Begin(Rest(Chance.Range(0f, 3f)));
    }

    /// <summary>Comes into the world and enjoys it.</summary>
    public void Arrive() => Begin(Celebrate());

    /// <summary>Is glad that somebody has come.</summary>
    public void Welcome(MeadowPet friend) => Begin(CheerFor(friend));
    public void GoAndEat(Node apple) => Begin(Eat(apple));
    public void Greet(MeadowPet friend) => Begin(Meet(friend));

    /// <summary>Comes to see what has happened there.</summary>
    public void Visit(Node place) => Begin(Inspect(place));

    public void SetEnabled(bool enabled)
    {
        if (enabled == IsEnabled)
            return;
        if (enabled)
        {
            Begin(Rest(0));
            return;
        }

        _day?.Stop();
        Stand();
        (IsEnabled, IsFree) = (false, false);
    }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        Begin(IsAsleep ? WakeUp() : Answer());
    }

    public override void StartDrag(Vector2 position)
    {
        _day?.Stop();
        Stand();
        (IsFree, IsDragging) = (false, true);
        _moves?.GoToState(AnimNames.PET_PickedUp);
        Play("Pet_Happy");
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        var place = World.PlaceAt(position, Node.Position.Z) - Grip;
        Node.Position = Vector3.Lerp(Node.Position, World.Inside(place with { Y = MathF.Max(place.Y, 0) }), 0.4f);
    }

    public override void EndDrag(Vector2 position) => Begin(Fall());

    protected override void Update()
    {
        if (_look == null)
            return;
        MakeRoom();
        // Somebody who moves right in front of a pet is more interesting than any toy.
        var target = World.PointOfInterest is { } place && Vector3.Distance(place, Node.Position) < FarthestLook
            ? place
            : _interest.Exists() ? _interest.Position + new Vector3(0, 0.8f, 0) : (Vector3?)null;
        // It looks a little past things, towards the child.
        if (target is { } seen)
            _look.Target = seen with { Z = MathF.Min(seen.Z, Node.Position.Z - LookPast * MathF.Abs(seen.X - Node.Position.X)) };
        var step = Clock.DeltaSeconds / LookSeconds;
        _look.Effect = Math.Clamp(_look.Effect + (target != null && !IsAsleep ? step : -step), 0, 1);
    }

    /// <summary>Drops everything for something, and goes on with the day afterwards.</summary>
    private void Begin(IEnumerator<Step> first)
    {
        _day?.Stop();
        Stand();
        _day = Run(Live(first));
    }

    private IEnumerator<Step> Live(IEnumerator<Step> first)
    {
        yield return Step.Through(first);
        while (true)
        {
            Stand();
            yield return Step.Through(TurnTo(AngleToViewer()));
            yield return Step.Through(World.IsNight && Clock.Seconds > _awakeUntil ? Sleep() : NextPastime());
        }
    }

    /// <summary>Leaves whatever it was doing.</summary>
    private void Stand()
    {
        (IsEnabled, IsFree, IsDragging, IsAttracted) = (true, true, false, false);
        (Friend, _interest) = (null, null);
        Dreams.IsSwitchedOn = false;
        _moves?.UpdateLiveParam("Speed", 0);
        _moves?.GoToState(AnimNames.GENERIC_Idle);
    }
}
