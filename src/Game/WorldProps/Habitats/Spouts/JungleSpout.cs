/*
 * Blows a jet of air that lifts whatever its intercept holds, which Rider reads from
 * MyInterceptedObject. A tap comes through TouchActivate; a pet comes through Engage, either
 * hopping on by itself or, with immediate, already in place. Disengage brings the rider down, lets
 * it hop off and then finishes, while LetGo drops the hold on it at once. TurnOn and TurnOff keep
 * animation, sound, particles and rider in step with _on.
 */
namespace Pelmora.WorldProps.Habitats.Spouts;

/// <summary>A jet of air on which a pet or a toy floats.</summary>
public sealed class JungleSpout : EnvObject
{
    private const float UsualEmission = 30;

    /// <summary>
    /// The rates from before the last StopAir, in the order in which Air lists the particles.
    /// </summary>
    private readonly List<float> _particleEmissionValues = [];
    private bool _on;
    private bool _playingSFXLoop;

    /// <summary>A pet on its way off is not called back by a tap, or it would never be free.</summary>
    private bool _isRiderLeaving;

    public SkeletonUtil? SpoutSpine { get; set; }

    /// <summary>The column of wind.</summary>
    public SkeletonUtil? AirSpine { get; set; }
    public Node? AirEffect { get; set; }

    /// <summary>Where its rider sits, where it floats, and where it lands when it leaves.</summary>
    public required Node OffMarker { get; set; }
    public required Node OnMarker { get; set; }
    public required Node HopOffTarget { get; set; }

    public SoundId TurnOnOffSound { get; set; }
    public SoundId ActiveSoundLoop { get; set; }

    public override bool Engageable => FreeIntercept != null;

    private DragIntercept? FreeIntercept => MyIntercepts.FirstOrDefault(intercept => !intercept.IsFull);
    private SpoutRide Ride => field ??= new(this);
    /// <summary>
    /// Turns a destroyed object into a plain null, so that the null patterns below can be relied
    /// on.
    /// </summary>
    private EnvObject? Rider => MyInterceptedObject.Exists() ? MyInterceptedObject : null;
    /// <summary>
    /// Inactive ones are included because StartAir sets the rates before it switches the effect on.
    /// </summary>
    private List<Particles> Air => AirEffect?.FindAll<Particles>(evenInactive: true) ?? [];

    public override void Engage(Character character, bool immediate)
    {
        Log.Message("Jungle Spout Engage.");
        base.Engage(character, immediate);

        // Otherwise the next pet would find the spout free.
        if (character.DragEnvObject is { IsIntercepted: false } walker)
            FreeIntercept?.NonDragInterceptObject(walker);
        if (immediate)
            TurnOn();
        else
            HopOn();
    }

    public override void Disengage(Character character, bool immediate, Action? endAction = null)
    {
        Log.Message("Jungle Spout Disengage.");
        void Finish() => FinishDisengage(character, immediate, endAction);

        // Who is taken away belongs to the finger at once.
        if (immediate || Rider == null)
        {
            // Letting go comes first: TurnOff then finds no rider, and neither moves nor poses the
            // one taken away.
            LetGo();
            TurnOff(hopOff: false, null);
            Finish();
            return;
        }

        // Set before the spout goes off, so that a tap during the descent does not lift the pet
        // again. LetGo clears it.
        _isRiderLeaving = true;
        // From a running jet the pet first sinks to OffMarker and then hops; from a quiet one it
        // hops straight away.
        if (_on)
            TurnOff(hopOff: true, Finish);
        else
            HopOff(Finish);
    }

    public override void Terminate()
    {
        ToggleSoundLoop(false);
        base.Terminate();
    }

    public void TouchActivate(Touchable touchable)
    {
        if (_on)
            TurnOff(hopOff: false, null);
        else
            TurnOn();
    }

    public void TurnOn()
    {
        Log.Message("[TEST] Turning On Air Spout");
        _on = true;
        this.PlayOwnSound(TurnOnOffSound);
        SpoutSpine?.PlayAnimation("start", loop: false, () => SpoutSpine.PlayAnimation("play", loop: true));
        AirSpine?.Node.IsSwitchedOn = true;
        AirSpine?.PlayAnimation("wind", loop: true);
        StartAir();
        if (Rider is not { } rider || _isRiderLeaving)
            return;

        // The ride gets a function, not a value, so it can ask later whether the air is still on.
        Ride.Lift(rider, OnMarker, () => _on);
        Pose(AnimNames.PET_PickedUp);
        ToggleSoundLoop(true);
    }

    /// <summary>
    /// The offAction goes with the rider's move: after the hop with hopOff, otherwise after the
    /// drop. It is not called when the spout is already off or has no rider to move, which is why
    /// Disengage finishes by itself in the case without one.
    /// </summary>
    public void TurnOff(bool hopOff, Action? offAction)
    {
        if (!_on)
            return;

        _on = false;
        this.PlayOwnSound(TurnOnOffSound);
        ToggleSoundLoop(false);
        SpoutSpine?.PlayAnimation("end", loop: false);
        AirSpine?.Node.IsSwitchedOn = false;
        StopAir();
        // A leaving rider is brought down only by the call from Disengage, not by a tap.
        if (Rider is not { } rider || _isRiderLeaving && !hopOff)
            return;

        Ride.Drop(rider, OffMarker, hopOff ? () => HopOff(offAction) : offAction);
        Pose(AnimNames.GENERIC_Idle);
    }

    /// <summary>Its rider is gone, and is moved no further.</summary>
    public void LetGo()
    {
        Ride.Stop();
        ToggleSoundLoop(false);
        (MyInterceptedObject, _isRiderLeaving) = (null, false);
    }

    /// <summary>Its group brings it into the map.</summary>
    protected override void OnStart() { }

    protected override void OnDestroyed()
    {
        ToggleSoundLoop(false);
        base.OnDestroyed();
    }

    /// <summary>
    /// The air starts only when the hop has ended, and TurnOn then lifts the pet from OffMarker.
    /// </summary>
    private void HopOn()
    {
        if (Rider is { } rider)
            Ride.HopOn(rider, OffMarker, TurnOn);
        else
            Log.Warning("Tried to Hop on but Object is null.", isRoutine: true);
    }

    private void HopOff(Action? endAction)
    {
        if (Rider is { } rider)
            Ride.HopOff(rider, HopOffTarget.Position, "hopOff", endAction);
        else
            Log.Warning("Tried to Hop off but Object is null.", isRoutine: true);
    }

    /// <summary>
    /// Only pets have poses; a toy or an empty spout is passed over.
    /// </summary>
    private void Pose(string state) => (Rider as PetDrag)?.Pet.AnimationController.GoToState(state);

    private void StartAir()
    {
        // A restart within two seconds of StopAir must cancel the pending switch-off, or the new
        // air would vanish.
        Tween.Kill("airSpout");
        // Only particles that were throttled get a rate. With 12 and 45 saved, the first returns
        // to 12 and the second to 45; one without a saved rate gets 30.
        foreach (var (i, particles) in Air.Index().Where(one => one.Item.PerSecond <= 0.1f))
            particles.PerSecond = i < _particleEmissionValues.Count ? _particleEmissionValues[i] : UsualEmission;
        AirEffect?.IsSwitchedOn = true;
    }

    private void StopAir()
    {
        if (AirEffect is not { } effect)
            return;

        Log.Message("[TEST] Turning Off Air Spout");
        // Emptied first, so that each index again matches its place in Air.
        _particleEmissionValues.Clear();
        foreach (var particles in Air)
        {
            _particleEmissionValues.Add(particles.PerSecond);
            particles.PerSecond = 0;
        }

        // No new particles appear from here on, but those in the air get two seconds before the
        // effect is hidden.
        Tween.Wait(2, () => effect.IsSwitchedOn = false, "airSpout");
    }

    private void ToggleSoundLoop(bool play)
    {
        // Several paths end the loop, some of them one after the other; the flag makes a repeated
        // call do nothing and keeps the loop from starting twice.
        if (play == _playingSFXLoop)
            return;

        _playingSFXLoop = play;
        if (play)
            this.PlayOwnSound(ActiveSoundLoop);
        else
            Managers.SoundManager.StopSounds(ActiveSoundLoop);
    }
}
