using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Dash;

/// <summary>
/// The runner: a box with its node at the foot, which moves by its own rules and only asks physics what is in its way.
/// </summary>
public sealed class DashPlayer : Component
{
    /// <summary>The gap that it keeps to the ground.</summary>
    private const float Epsilon = 0.001f;

    /// <summary>The ground is felt for from this much higher, since physics cannot tell so fine a gap from none.</summary>
    private const float ProbeLift = 0.05f;

    private const float FarthestDrop = 1000;

    private readonly RayHit[] _hitBuffer = new RayHit[20];
    private readonly Collider[] _colliderBuffer = new Collider[20];
    private readonly List<Color> _objectiveColors = [];
    private Animator? _animator;
    private float _velocity;

    public float PlayerWidth { get; set; } = 3;
    public float PlayerHeight { get; set; } = 3;
    public float Gravity { get; set; } = 50;
    public float JumpVelocity { get; set; } = 25;

    /// <summary>The layers that carry it.</summary>
    public int GroundMask { get; set; }

    /// <summary>The layers of what it knocks aside.</summary>
    public int StarMask { get; set; }

    public float Speed { get; set; } = 14;

    /// <summary>Seconds from standing to full speed, and back.</summary>
    public float StartupTime { get; set; } = 0.75f;

    /// <summary>It cannot jump, and lies down where it lands.</summary>
    public bool IsDead { get; set; }

    public float CurrentSpeed { get; private set; }
    public bool IsOnGround { get; private set; }
    public int CollectionCount { get; private set; }

    /// <summary>Of what it has collected in this round, in order.</summary>
    public IReadOnlyList<Color> CollectionColors => _objectiveColors;

    public Animator AnimatorRef => _animator ??=
        Node.FindInChildren<Animator>(evenInactive: true) ?? throw new InvalidOperationException($"{this} has no body to move.");

    private Vector3 BoxSize => new(PlayerWidth, PlayerHeight, 0.02f);

    public void SetAnimator(Animator animator) => _animator = animator;

    public Vector3 CalculateCenter() => Node.Position + new Vector3(0, PlayerHeight / 2, 0);

    public void StartGame()
    {
        CollectionCount = 0;
        _objectiveColors.Clear();
        AnimatorRef.SetBool("GameInProgress", true);
    }

    public void EndGame()
    {
        CollectionCount = 0;
        AnimatorRef.SetBool("GameInProgress", false);
    }

    public void Jump()
    {
        AnimatorRef.SetBool("IsJumping", true);
        _velocity = JumpVelocity;
        Managers.SoundManager.PlaySound("PetDash_Jump");
    }

    public void Celebrate() => AnimatorRef.SetTrigger("Celebrate");

    /// <summary>Puts it on the highest ground below it, if there is any.</summary>
    public void SendToFloor()
    {
        if (FindGround(FarthestDrop) is { } ground)
            Node.Position = Node.Position with { Y = ground + Epsilon };
    }

    /// <summary>One frame of its way.</summary>
    /// <param name="doneWithGame">it brakes</param>
    public void UpdatePhysics(bool doneWithGame)
    {
        var seconds = Clock.DeltaSeconds;
        CurrentSpeed = Math.Clamp(CurrentSpeed + (doneWithGame ? -seconds : seconds) * Speed / StartupTime, 0, Speed);
        Fall(seconds);
        RunOn(CurrentSpeed * seconds);
        PickUp();
        if (!IsOnGround)
            AnimatorRef.SetFloat("JumpVelocity", -_velocity);
    }

    /// <summary>
    /// Crates of a stack that it has run into may still come down where it stands. Those that it only touches stay whole.
    /// </summary>
    public void BurstCrates()
    {
        var count = PhysicsWorld.Current.OverlapBox(CalculateCenter(), BoxSize * 0.9f, Quaternion.Identity, _colliderBuffer);
        foreach (var touched in _colliderBuffer.AsSpan(0, count))
            touched.Node.FindInParents<DashCrate>()?.Collide(-Vector3.UnitX);
    }

    private void Fall(float seconds)
    {
        var rise = _velocity * seconds - Gravity * seconds * seconds / 2;
        var ground = FindGround(Epsilon - rise);
        if (ground != null && !IsOnGround)
            Land();
        IsOnGround = ground != null;
        Node.Position = Node.Position with { Y = ground + Epsilon ?? Node.Position.Y + rise };
        _velocity = (IsOnGround ? 0 : _velocity) - Gravity * seconds;
    }

    private void Land()
    {
        AnimatorRef.SetBool("IsSpringing", false);
        AnimatorRef.SetBool("IsJumping", false);
        Managers.SoundManager.PlaySound("PetDash_JumpLand");
        if (IsDead)
            AnimatorRef.SetBool("IsDead", true);
    }

    /// <summary>The height of the highest level thing within reach below. What it is inside of does not carry it.</summary>
    private float? FindGround(float reach)
    {
        if (reach <= 0)
            return null;
        float? highest = null;
        foreach (var hit in Sweep(CalculateCenter() + new Vector3(0, ProbeLift, 0), new(0, -reach - ProbeLift, 0), GroundMask))
        {
            if (hit.Normal.Y > 0.9f && hit.Point != Vector3.Zero && !(highest > hit.Point.Y))
                highest = hit.Point.Y;
        }

        return highest;
    }

    private void RunOn(float way)
    {
        foreach (var hit in Sweep(CalculateCenter(), new(way, 0, 0), StarMask))
        {
            if (hit.Point != Vector3.Zero)
                hit.Collider.Node.FindInParents<DashInteractable>()?.Collide(hit.Normal);
        }

        Node.Position += new Vector3(way, 0, 0);
    }

    private void PickUp()
    {
        var count = PhysicsWorld.Current.OverlapBox(CalculateCenter(), BoxSize, Quaternion.Identity, _colliderBuffer);
        foreach (var touched in _colliderBuffer.AsSpan(0, count))
        {
            if (touched.Node.FindInParents<DashInteractable>() is { } thing && thing.Collect())
            {
                Managers.SoundManager.PlaySound("PetDash_Crayon");
                CollectionCount++;
                _objectiveColors.Add((thing as DashStar)?.CrayonColor.WithAlpha(1) ?? Color.White);
            }

            if (touched.Node.FindInParents<Springboard>() is { } board)
                Spring(board);
        }
    }

    private void Spring(Springboard board)
    {
        board.Activate();
        AnimatorRef.SetBool("IsJumping", true);
        AnimatorRef.SetBool("IsSpringing", true);
        _velocity = board.Velocity;
        Managers.SoundManager.PlaySound("PetDash_Spring");
    }

    private Span<RayHit> Sweep(Vector3 from, Vector3 way, int layers) =>
        _hitBuffer.AsSpan(0, PhysicsWorld.Current.SweepBox(from, BoxSize, way, _hitBuffer, layers));
}
