using Pelmora.Activities;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.GardenAr.Garden;

/// <summary>The watering can. It waters for as long as it is held over the plant.</summary>
public sealed class GardeningWaterSpout : GardenTool
{
    // In units of its parent.
    private const float Reach = 4;
    private const float Deepest = 2;

    private readonly LoopSwitch _rinse;
    private bool _isPouring;
    private bool _isAnimating;

    public GardeningWaterSpout() => _rinse = new(this, "Gardening_Watering_Loop");

    public required Particles Particles { get; set; }

    /// <summary>Its triggers "Start" and "Stop" lead to clips that call <see cref="ParticlePlay"/>.</summary>
    public Animator? SpoutAnimator { get; set; }

    /// <summary>Runs in every frame in which water falls on the plant.</summary>
    public Action? OnWateringCallback { get; set; }
    public Action? OnStartWatering { get; set; }
    public Action? OnStopWatering { get; set; }

    public void DragStart(PointerEvent eventData)
    {
        if (IsDragging)
            return;
        ResetAnimator();
        IsDragging = true;
        _isPouring = IsInZone;
        Tween.Kill("Return");
        Grab(eventData);
        SpoutAnimator?.SetTrigger("Start");
        ToggleRinseSpraySFX(true);
        OnStartWatering?.Invoke();
    }

    public void DragUpdate(PointerEvent eventData)
    {
        if (IsDragging)
            Pull(eventData);
    }

    public void DragEnd(PointerEvent? eventData, bool doesReturnSpout)
    {
        if (!IsDragging)
            return;
        IsDragging = _isPouring = false;
        if (doesReturnSpout)
            Tween.LocalMoveTo(Node, Vector3.Zero, 0.5f, EaseType.EaseInOutCubic, tag: "Return");
        SpoutAnimator?.SetTrigger("Stop");
        ToggleRinseSpraySFX(false);
        OnStopWatering?.Invoke();
    }

    /// <summary>Back to its place, dry.</summary>
    public void Reset()
    {
        Tween.Kill("Return");
        IsDragging = _isPouring = false;
        Node.LocalPosition = Vector3.Zero;
        ToggleRinseSpraySFX(false);
        ParticlePlay(false);
        SpoutAnimator?.Play("Idle", normalizedTime: 0);
        ResetAnimator();
        StayHere();
    }

    public void ToggleRinseSpraySFX(bool play)
    {
        _isAnimating = play;
        _rinse.Toggle(play);
    }

    public void ResetAnimator()
    {
        SpoutAnimator?.ResetTrigger("Stop");
        SpoutAnimator?.ResetTrigger("Start");
    }

    public void ParticlePlay(bool value)
    {
        if (value)
            Particles.Play();
        else
            Particles.Stop();
    }

    public override void OnTriggerEnter(Collider other)
    {
        base.OnTriggerEnter(other);
        _isPouring = IsInZone && IsDragging;
    }

    public override void OnTriggerExit(Collider other)
    {
        base.OnTriggerExit(other);
        _isPouring &= IsInZone;
    }

    protected override void OnStart()
    {
        if (EventTrigger == null)
            return;
        Listen(EventTrigger.BeginDrag, DragStart);
        Listen(EventTrigger.Drag, DragUpdate);
        Listen(EventTrigger.EndDrag, End);
    }

    // Switched off in a child's hand, it would go on pouring when it is next shown, in the middle of the air.
    protected override void OnDisabled()
    {
        base.OnDisabled();
        DragEnd(null, doesReturnSpout: false);
        Node.LocalPosition = Vector3.Zero;
    }

    protected override void Update()
    {
        if (!IsDragging)
            return;
        Follow(Reach, Deepest);
        if (_isPouring && _isAnimating)
            OnWateringCallback?.Invoke();
    }

    private void End(PointerEvent eventData) => DragEnd(eventData, doesReturnSpout: true);
}
