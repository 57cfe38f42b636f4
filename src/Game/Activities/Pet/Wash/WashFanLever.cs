namespace Pelmora.Activities.Pet.Wash;

/// <summary>The lever of the fan: the higher the child pushes it, the harder it blows. Let go, it sinks back.</summary>
public sealed class WashFanLever : WashItem
{
    private const float RequiredDryTime = 2;
    private const float StrongestWind = 50;
    private const float FastestBladeDegreesPerSecond = 1100;

    private readonly LoopSwitch _fanLoop;
    private List<Particles> _windSubEffects = [];
    private float _leverPercent;
    private float _targetLeverPercent;
    private float _cumulativeDryTime;
    private bool _playingDryAnim;

    public WashFanLever() => _fanLoop = new(this, "PetWash_Fan_Loop");

    /// <summary>Turns about its x axis.</summary>
    public required Node LeverHandle { get; set; }

    /// <summary>Turn about their z axis.</summary>
    public required Node Blades { get; set; }

    /// <summary>Blows along its own upward axis.</summary>
    public Particles? WindEffects { get; set; }

    /// <summary>The lowest comes first.</summary>
    public List<Node> LeverLights { get; set; } = [];

    /// <summary>
    /// The heights of the finger, in shares of the screen, and the degrees of the handle: at rest, and fully up.
    /// </summary>
    public float MinScreenPercent { get; set; } = 0.5f;
    public float MaxScreenPercent { get; set; } = 0.9f;
    public float BottomAngle { get; set; } = 23;
    public float TopAngle { get; set; } = -21.5f;
    public Vector2 FanVolumeRange { get; set; } = new(0.25f, 1);

    protected override PetWashLocation.WashState State => PetWashLocation.WashState.NEED_DRY;

    private bool IsDry => _cumulativeDryTime > RequiredDryTime;

    public override void DragStart()
    {
        base.DragStart();
        _targetLeverPercent = _leverPercent;
        Location.TriggerPetAnimation(AnimNames.PET_GroomDry);
        Managers.SoundManager.StopSounds("PetWash_Fan_Off");
        Managers.SoundManager.PlaySound("PetWash_Fan_Start");
        _fanLoop.Toggle(true);
        SetFanSFXVolume(0);
    }

    public override void DragUpdate(Vector2 position) => _targetLeverPercent = MinScreenPercent == MaxScreenPercent
        ? 0
        : Math.Clamp(MathUtils.RemapValue(position.Y / Screen.Height, MinScreenPercent, MaxScreenPercent, 0, 1), 0, 1);

    public override void DragEnd()
    {
        base.DragEnd();
        _targetLeverPercent = 0;
        Managers.SoundManager.StopSounds("PetWash_Fan_Start");
        Managers.SoundManager.PlaySound("PetWash_Fan_Off");
        _fanLoop.Toggle(false);
        // A lever that never rose does not come to rest either, and would leave the pet braced for a wind.
        if (!_playingDryAnim)
            Location.EndPetAnimation(AnimNames.PET_GroomDry);
    }

    protected override void OnReset() => _cumulativeDryTime = 0;

    protected override void OnStart()
    {
        _windSubEffects = WindEffects?.Node.FindAll<Particles>() ?? [];
        ShowLever();
    }

    protected override void Update()
    {
        if (_leverPercent != _targetLeverPercent)
        {
            var percent = MathUtils.SmoothedFloat(_leverPercent, _targetLeverPercent, 0.5f, Clock.DeltaSeconds);
            _leverPercent = percent > 0.01f ? percent : 0;
            ShowLever();
        }

        Blades.LocalRotation *= Angles.Turn(0, 0, _leverPercent * FastestBladeDegreesPerSecond * Clock.DeltaSeconds);
        if (Location.GetPet() is { AnimationController: var pet } && Location.PetEffects is { } effects)
            Blow(pet, effects);
    }

    private void ShowLever()
    {
        UpdateLeverLights(_leverPercent);
        LeverHandle.LocalAngles = new(float.Lerp(BottomAngle, TopAngle, _leverPercent), 0, 0);
        SetFanSFXVolume(_leverPercent);
    }

    private void Blow(CharacterAnimatorController pet, WashPetEffectsRoot effects)
    {
        var state = pet.GetLastRequestedState();
        if (state != AnimNames.PET_GroomDry && _playingDryAnim)
            SwitchWind(false, effects);
        if (!IsDragging && state is not (AnimNames.PET_GroomDry or AnimNames.GENERIC_Idle or ""))
            return;

        if (IsDry)
            effects.EnableDryingDripEffects(false);
        if (_leverPercent > 0 && !_playingDryAnim)
        {
            pet.GoToState(AnimNames.PET_GroomDry);
            SwitchWind(true, effects);
        }
        else if (_leverPercent <= 0 && _playingDryAnim)
        {
            pet.GoToState(AnimNames.GENERIC_Idle);
            SwitchWind(false, effects);
        }

        // A soap may have touched the pet while the lever sank: it is dry all the same.
        if (_leverPercent <= 0 && IsDry && IsAskedFor)
        {
            effects.EnableDripEffects(false);
            effects.StopEmittingSuds();
            Location.OnDidDry();
        }

        pet.UpdateLiveParam("ActionBlend", _leverPercent);
        AdjustEffectVelocities(_leverPercent * StrongestWind);
        if (!IsDragging || _leverPercent <= 0 || !IsAskedFor)
            return;
        _cumulativeDryTime += Clock.DeltaSeconds;
        Location.UpdateRequestProgress(MathF.Min(_cumulativeDryTime / RequiredDryTime, 1));
    }

    /// <summary>The drops of a wet pet fly off in the wind, and fall again without it.</summary>
    private void SwitchWind(bool isOn, WashPetEffectsRoot effects)
    {
        _playingDryAnim = isOn;
        if (isOn ? effects.DripsActive() : effects.DryingDripsActive())
        {
            effects.EnableDripEffects(!isOn);
            effects.EnableDryingDripEffects(isOn);
        }

        EnableWindEffects(isOn);
    }

    private void EnableWindEffects(bool isOn)
    {
        if (isOn)
            WindEffects?.Play();
        else
            WindEffects?.Stop();
    }

    private void AdjustEffectVelocities(float speed)
    {
        foreach (var wind in _windSubEffects)
            wind.Drift = wind.Drift with { Y = speed };
    }

    private void UpdateLeverLights(float percent)
    {
        for (var i = 0; i < LeverLights.Count; i++)
            LeverLights[i].IsSwitchedOn = (float)i / LeverLights.Count < percent;
    }

    private void SetFanSFXVolume(float percent)
    {
        if (_fanLoop.Id is { } id)
            Managers.SoundManager.AdjustVolume(id, float.Lerp(FanVolumeRange.X, FanVolumeRange.Y, percent));
    }
}
