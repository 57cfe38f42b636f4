/*
 * Runs one water jet through its off, rising and on states, together with the toy or pet that
 * rides it. Toys arrive through DropOn and leave through DragOff; pets arrive through SetCharacter
 * and leave through RemoveCharacter, which may have to stop the water and let them hop first.
 * Animation callbacks carry the state forward, and the SpoutRide does the moving. SetControl
 * should come first, because the group turns off the other spouts and gives the target for hopping
 * off.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.WorldProps.Habitats.Spouts;

/// <summary>A jet of water that a tap switches, and that lifts the toy or the pet that sits on it.</summary>
public sealed class HabitatSpout : Touchable, IHabitatSpout
{
    private HabitatSpouts? _control;
    /// <summary>
    /// False while the jet turns on or off or a pet hops on, so that Select ignores taps in
    /// between.
    /// </summary>
    private bool _ready = true;
    private bool _isRising;
    private EnvObject? _obj;
    /// <summary>
    /// Holds the caller's callback from RemoveCharacter until EndHopOff; while it is set, the rider
    /// counts as leaving.
    /// </summary>
    private Action? _hopOffEndAction;
    private string _soundInstance = "";
    private SoundSource? _waterSound;

    public required SkeletonUtil Figure { get; set; }
    public required string TurnOnAnim { get; set; }
    public required string TurnOffAnim { get; set; }
    public required string IdleOnAnim { get; set; }
    public required string IdleOffAnim { get; set; }

    /// <summary>Where its rider floats, and where it sits while the water is off.</summary>
    public required Node OnMarker { get; set; }
    public required Node OffMarker { get; set; }

    [NamesPetState] public string PetOnAnim { get; set; } = "";
    [NamesPetState] public string PetOffAnim { get; set; } = "";
    public Sound? LoopOnSFX { get; set; }
    public DragIntercept? Intercept { get; set; }

    public bool IsOn { get; private set; }
    public bool IsOccupied => _obj.Exists();
    public Character? OccupyingPet { get; private set; }

    /// <summary>It is on, or about to be.</summary>
    public bool IsSpouting => IsOn || _isRising;

    bool IHabitatSpout.On => IsOn;

    private SpoutRide Ride => field ??= new(this);

    /// <summary>A pet on its way off is not called back by the water, or it would never be free.</summary>
    private bool IsRiderLeaving => _hopOffEndAction != null;

    public void SetControl(HabitatSpouts group) => _control = group;

    public void Select()
    {
        if (!_ready)
            return;
        if (IsOn)
            TurnOff(hopOff: false, null);
        else
            TurnOn(null);
    }

    public void TurnOn(Action? onAction)
    {
        // The others go off first. TurnOff does not call the group back, so this cannot go round
        // in circles.
        _control?.TurnOnSpout(this);
        (_ready, IsOn, _isRising) = (false, false, true);
        // A patter that is still sounding from an earlier start is kept instead of being doubled.
        if (Managers.SoundManager.GetSource(_soundInstance) == null)
            _soundInstance = this.PlayOwnSound("WaterSpout");

        Figure.PlayAnimation(TurnOnAnim, loop: false, () =>
        {
            (_ready, IsOn, _isRising) = (true, true, false);
            Figure.PlayAnimation(IdleOnAnim, loop: true);
            // The loop belongs to a rider, so an empty jet does without it.
            if (_obj.Exists() && Managers.SoundManager.SFXOn)
                LoopWaterSFX();
            onAction?.Invoke();
        });
        if (!_obj.Exists() || IsRiderLeaving)
            return;

        // IsOn is passed as a function because it is still false here, and turns true only when
        // the animation ends.
        Ride.Lift(_obj, OnMarker, () => IsOn);
        Pose(PetOnAnim);
    }

    public void TurnOff(bool hopOff, Action? offAction)
    {
        (_ready, IsOn, _isRising) = (false, false, false);
        // The sounds go on until the closing animation is over, and only then may a tap switch the
        // jet again.
        Figure.PlayAnimation(TurnOffAnim, loop: false, () =>
        {
            _ready = true;
            EndSounds();
            Figure.PlayAnimation(IdleOffAnim, loop: false);
            offAction?.Invoke();
        });
        // A leaving rider is moved only by the call that takes it off (hopOff true), not by
        // another spout's start, which passes false.
        if (!_obj.Exists() || IsRiderLeaving && !hopOff)
            return;

        // With hopOff, the way down is followed by HopOff, which ends in EndHopOff.
        Ride.Drop(_obj, OffMarker, hopOff ? HopOff : null);
        Pose(PetOffAnim);
    }

    /// <summary>
    /// A toy leaves OccupyingPet null, so it is lifted but gets no pose, and RemoveCharacter does
    /// not match it.
    /// </summary>
    public void DropOn(EnvObject obj, bool isPet)
    {
        Log.Message("Spout Intercept.");
        (_obj, OccupyingPet) = (obj, isPet ? (obj as PetDrag)?.Pet : null);
        TurnOn(null);
    }

    /// <summary>
    /// The jet itself is not turned off: it stays as it is, without a rider, and can be tapped
    /// again at once.
    /// </summary>
    public void DragOff(bool isPet)
    {
        Ride.Stop();
        EndWaterLoop();
        (_obj, OccupyingPet, _ready) = (null, null, true);
        Log.Message("Spout Disengage");
    }

    /// <param name="immediate">it sits there already</param>
    public void SetCharacter(Character pet, bool immediate)
    {
        (OccupyingPet, _obj, _ready) = (pet, pet.DragEnvObject, false);
        _obj?.ShadowManager?.FadeShadow(fadeIn: false, 0.2f);
        // An object that this intercept already holds is not handed to it a second time.
        if (_obj != null && _obj.InterceptedBy != Intercept)
            Intercept?.NonDragInterceptObject(_obj);

        // The pet can only hop onto a quiet spout. A running one goes off first and calls HopOn
        // when its animation ends; HopOn then starts the water again.
        if (immediate)
            TurnOn(null);
        else if (IsSpouting)
            TurnOff(hopOff: false, HopOn);
        else
            HopOn();
    }

    public void RemoveCharacter(Character pet, bool immediate, Action endAction)
    {
        // The group asks every spout, so one without this pet must answer at once or the group
        // would go on waiting.
        if (pet != OccupyingPet)
        {
            endAction();
            return;
        }

        // Set before TurnOff, which reads it to tell a leaving rider from one that stays.
        _hopOffEndAction = endAction;
        if (immediate)
            EndHopOff();
        else if (IsSpouting)
            TurnOff(hopOff: true, null);
        else
            HopOff();
    }

    /// <summary>The patter that goes on for as long as the jet has a rider.</summary>
    public void LoopWaterSFX() => _waterSound ??= Managers.SoundManager.LoopSound(LoopOnSFX, 0.5f, new()
    {
        Enabled = true,
        SpatialBlend = 1,
        Position = Node.Position,
        RolloffMode = RollOff.Linear,
        MinDist = 12,
        MaxDist = 20,
    });

    protected override void OnDestroyed() => EndSounds();

    /// <summary>
    /// May run late, after the closing animation, when the rider can be gone or already on its way
    /// off.
    /// </summary>
    private void HopOn()
    {
        if (!_obj.Exists())
        {
            Log.Warning("Tried to Hop on but Object is null.", isRoutine: true);
        }
        else if (!IsRiderLeaving)
        {
            _ready = false;
            Ride.HopOn(_obj, OffMarker, () => TurnOn(null));
        }
    }

    private void HopOff()
    {
        if (_obj.Exists() && _control != null)
            Ride.HopOff(_obj, _control.GetJumpOffTarget(_obj), "drop", EndHopOff);
        else
            Log.Warning("Tried to Hop off but Object is null.", isRoutine: true);
    }

    private void EndHopOff()
    {
        Ride.Stop();
        EndWaterLoop();
        if (_obj.Exists())
            _obj.ShadowManager?.FadeShadow(fadeIn: true, 0.2f);

        // The fields are cleared before the callback runs, so that it finds the spout free.
        var endAction = _hopOffEndAction;
        (_obj, OccupyingPet, _hopOffEndAction) = (null, null, null);
        endAction?.Invoke();
    }

    /// <summary>
    /// An empty state name leaves the pet in the state it is in.
    /// </summary>
    private void Pose(string state)
    {
        if (state.Length > 0 && OccupyingPet.Exists())
            OccupyingPet.AnimationController.GoToState(state);
    }

    private void EndSounds()
    {
        EndWaterLoop();
        Managers.SoundManager.StopSound(_soundInstance);
        _soundInstance = "";
    }

    /// <summary>
    /// Can be called repeatedly; the null lets LoopWaterSFX start a new loop for the next rider.
    /// </summary>
    private void EndWaterLoop()
    {
        if (_waterSound != null)
            Managers.SoundManager.EndLoop(_waterSound);
        _waterSound = null;
    }
}
