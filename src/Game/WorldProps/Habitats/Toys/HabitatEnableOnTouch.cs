namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>Shows something for a while, or switches it on and off.</summary>
public sealed class HabitatEnableOnTouch : Touchable
{
    private bool _ready = true;
    private KivTween.Set? _showing;

    public required Node ObjectToEnable { get; set; }

    /// <summary>The seconds for which it shows, unless it toggles.</summary>
    public float DisableTime { get; set; }

    /// <summary>The seconds until a touch counts again.</summary>
    public float RefreshTime { get; set; }
    public bool Toggle { get; set; }
    public SoundId DisableSound { get; set; }

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        if (ActOnTouch && _ready)
            Activate(position, hitPoint, ActivateType.Touch);
    }

    public override void Tap(Vector2 position, Vector3 hitPoint)
    {
        if (!ActOnTouch && _ready)
            Activate(position, hitPoint, ActivateType.Tap);
    }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        _ready = false;
        if (Toggle && ObjectToEnable.IsSwitchedOn)
            Disable();
        else
            Enable();
    }

    protected override void OnStart()
    {
        ObjectToEnable.IsSwitchedOn = false;
        base.OnStart();
    }

    private void Enable()
    {
        Switch(isOn: true, ActivateSound);

        // The time of an earlier touch would cut this one short.
        _showing?.Kill();
        if (!Toggle)
            _showing = Tween.Wait(DisableTime, Disable, Node.Name + "_wait");
        if (Shake)
            ShakeComponent?.Shake();
    }

    private void Disable() => Switch(isOn: false, DisableSound);

    private void Switch(bool isOn, SoundId sound)
    {
        ObjectToEnable.IsSwitchedOn = isOn;
        Tween.Wait(RefreshTime, () => _ready = true, Node.Name + "_ready");
        this.PlayOwnSound(sound);
    }
}
