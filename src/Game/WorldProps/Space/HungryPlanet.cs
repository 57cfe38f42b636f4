/*
 * Runs a planet that takes one thing at a time into its mouth, plays a meal and lets it out again.
 * Once TryConstrainObject succeeds, OnConstrainObject feeds the planet, shuts its collider and
 * pulls the attach point to the mouth. The animation then calls Poop or Spit, whose routine
 * releases the food and ends the meal with EndMeal. _isEating spans all of this and holds off
 * other food and the turning towards the finger. Feed also runs by itself for the test switches,
 * with nothing held.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Space;

/// <summary>
/// A planet that watches the finger and eats what floats by. All of it comes out again, at one end or the other.
/// </summary>
public sealed class HungryPlanet : Constrainer
{
    private const string Level = "IdleLevel";
    private const int FullestLevel = 5;
    private const int LookLayer = 1;
    private const float FingerDepth = 20;

    private static readonly Meal SpatPet = new(1, ["Chomp", "Disgust", "Spit", "Idle"], "Space_Hungry_Planet_Spit");
    private static readonly Meal SwallowedPet =
        new(2, ["Chomp", "Swallow", "Disgust", "Poop", "Idle"], "Space_Hungry_Planet_Chew_Pet");
    private static readonly Meal SwallowedThing =
        new(4, ["Chomp", "Chew", "Swallow", "Poop", "Idle"], "Space_Hungry_Planet_Chew_Object");

    private readonly DampenedFloat _blendAmount = new(smoothTime: 0.1f);
    private Quaternion _targetRotation;
    private bool _isEating;
    private FrameTask? _pullRoutine;
    private FrameTask? _ejectionRoutine;
    private FrameTask? _coolDown;

    /// <summary>How full it is at first, 0 to 5. Things fill it, pets do not agree with it.</summary>
    public int IdleLevel { get; set; } = 3;
    public float LevelCooldown { get; set; } = 5;
    public required Animator Animator { get; set; }
    public required Collider Collider { get; set; }

    /// <summary>Where things come out.</summary>
    public required Node VfxLocator { get; set; }

    // For trying its moves: each acts one meal.
    public bool TestFeedPet { get; set; }
    public bool TestFeedNonPet { get; set; }

    private Node Mouth => AttachPoints[0];

    public override bool CanConstrain(IConstrainable? constrainable) => !_isEating && base.CanConstrain(constrainable);

    public override void OnTriggerEnter(Collider other)
    {
        // The free mouth is checked first, because HandOver takes the thing from its floater, and
        // a full planet must leave it there.
        if (Constrainables[0] == null && other.Node.FindInParents<SpaceFloater>()?.HandOver() is { } food)
            TryConstrainObject(food);
    }

    public override bool TryConstrainObject(IConstrainable constrainable)
    {
        // What is held goes to the attach point at once, so that has to come to it first.
        if (CanConstrain(constrainable))
            (Mouth.Position, Mouth.Rotation) = (constrainable.SceneObject.Position, constrainable.SceneObject.Rotation);
        return base.TryConstrainObject(constrainable);
    }

    /// <summary>
    /// Comes both from its own ejection and from outside. While an ejection runs, the meal is left
    /// to end in that routine; otherwise the pull is stopped, the waiting triggers are dropped and
    /// the planet turns sad.
    /// </summary>
    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        if (constrainable.Draggable is { IsDragging: false } draggable)
            draggable.EnableColliders();
        if (!IsRunning || _ejectionRoutine is { Running: true })
            return;

        // The meal was taken away.
        _pullRoutine?.Stop();
        Animator.ResetAllTriggers();
        Animator.Play("Sad");
        EndMeal();
    }

    public void Feed(bool isPet)
    {
        // Range gives 1 or 2 here, so a pet has an even chance of being spat out or swallowed.
        var meal = !isPet ? SwallowedThing : Chance.Range(1, 3) == SpatPet.Response ? SpatPet : SwallowedPet;
        // From level 3 a pet leads to 2 and a thing to 4; 0 and 5 are the ends.
        Animator.SetInt(Level, Math.Clamp(Animator.GetInt(Level) + (isPet ? -1 : 1), 0, FullestLevel));
        Animator.SetInt("Response", meal.Response);
        Array.ForEach(meal.Triggers, Animator.SetTrigger);
        this.PlayOwnSound(meal.Sound);
    }

    public void LookAtFingerPoint(Vector2 dragPosition)
    {
        if (!_isEating && Camera.Main is { } camera)
            _targetRotation =
                Angles.Facing((camera.ScreenToWorld(new(dragPosition, FingerDepth)) - Node.Position).Direction, Vector3.UnitY);
    }

    public void OnDown(Vector2 position) => LookAtFingerPoint(position);

    public void Poop() => Eject(PoopRoutine());
    public void Spit() => Eject(SpitRoutine());

    /// <summary>From now on it gets hungrier, level by level.</summary>
    public void BeginCoolDown()
    {
        _coolDown?.Stop();
        _coolDown = Run(CoolDownCountdown());
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        // Has to come before _isEating is set below, since LookAtFingerPoint does nothing during a
        // meal.
        if (Camera.Main?.WorldToScreen(constrainable.SceneObject.Position) is { } onScreen)
            LookAtFingerPoint(new(onScreen.X, onScreen.Y));
        constrainable.Draggable?.DisableColliders();
        Feed(constrainable.Pet != null);
        (_isEating, Collider.Enabled) = (true, false);
        _pullRoutine = Run(AnimateObjectToMouth());
    }

    protected override void OnStart()
    {
        _targetRotation = Node.Rotation;
        Animator.SetInt(Level, IdleLevel);
    }

    protected override void Update()
    {
        if (TestFeedPet)
            Feed(isPet: true);
        if (TestFeedNonPet)
            Feed(isPet: false);
        TestFeedPet = TestFeedNonPet = false;

        // The mouse is a finger too.
        if (InputState.Current.Leading is { } finger)
            LookAtFingerPoint(finger.Position);
        Node.Rotation = Quaternion.Slerp(Node.Rotation, _targetRotation, 0.25f);

        // Turned right round, it looks the child in the eye.
        var degrees = float.RadiansToDegrees(2 * MathF.Acos(MathF.Min(MathF.Abs(Node.Rotation.W), 1)));
        // The angle comes from W, so it counts from no rotation at all: up to 155 degrees the
        // weight aimed at is 0, at 167.5 it is 0.5 and at 180 it is 1. During a meal it goes
        // smoothly to 0.
        Animator.SetLayerWeight(LookLayer, _blendAmount.Update(_isEating ? 0 : Math.Clamp((degrees - 155) / 25, 0, 1)));
    }

    private IEnumerator<Step> AnimateObjectToMouth()
    {
        yield return Step.Seconds(0.25f);
        // Read after the pause, as the place the mouth starts from; a share of 1 leaves it at
        // zero, its place of rest.
        var from = Mouth.LocalPosition;
        yield return Step.Through(Gradually.Over(0.5f, share => Mouth.LocalPosition = from * (1 - share)));
    }

    private void Eject(IEnumerator<Step> routine)
    {
        // A call during an ejection is dropped, so the food is let go once.
        if (_ejectionRoutine is not { Running: true })
            _ejectionRoutine = Run(routine);
    }

    private IEnumerator<Step> PoopRoutine() => EjectionRoutine(0.3f, new Vector3(1, -1, 0).Direction);
    private IEnumerator<Step> SpitRoutine() => EjectionRoutine(0.2f, new Vector3(-1, -1, 0).Direction);

    private IEnumerator<Step> EjectionRoutine(float seconds, Vector3 direction)
    {
        // The share is not used: the step just keeps the mouth on the locator, which may move
        // meanwhile.
        yield return Step.Through(Gradually.Over(seconds, _ => Mouth.Position = VfxLocator.Position));
        if (Constrainables[0] is { Draggable: { } draggable } food)
        {
            (food.CurrentlyConstrainable, draggable.DragVelocity) = (true, direction);
            food.ReleaseConstrained(reset: false, enableBehavior: false);
            // Still counts as eating for these seconds, so what has just come out is not eaten
            // again at once.
            yield return Step.Seconds(2);
        }

        EndMeal();
    }

    private void EndMeal() => (Mouth.LocalPosition, Collider.Enabled, _isEating) = (Vector3.Zero, true, false);

    private IEnumerator<Step> CoolDownCountdown()
    {
        while (Animator.GetInt(Level) >= 1)
        {
            yield return Step.Seconds(LevelCooldown);
            // A pet fed during the wait may have brought it to 0 already, hence the Max.
            Animator.SetInt(Level, Math.Max(Animator.GetInt(Level) - 1, 0));
            Animator.SetTrigger("Sad");
        }
    }

    /// <param name="Triggers">all are set at once; the animator takes them one after the other</param>
    private sealed record Meal(int Response, string[] Triggers, SoundId Sound);
}
