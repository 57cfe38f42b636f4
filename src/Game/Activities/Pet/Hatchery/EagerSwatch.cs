namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>
/// Until the child has picked a colour, a wave of hops runs along the row. Then only the chosen one stands higher.
/// </summary>
public sealed class EagerSwatch : Component
{
    private const float WaveSeconds = 2.6f;
    private const float HopSeconds = 0.45f;
    private const float WaveUnitsPerSecond = 1600;
    private const float Height = 46;
    private const float Ease = 0.3f;

    private bool _isWaiting = true;

    public required Node Body { get; set; }

    /// <summary>Is switched on while this colour is the chosen one.</summary>
    public required Node ChosenMark { get; set; }

    protected override void OnEnabled() => Listen(SignalType.SelectStampColor, CalmDown);

    protected override void Update()
    {
        var lift = _isWaiting ? Hop() : ChosenMark.IsSwitchedOn ? 1 : 0;
        var box = Body.UseBox();
        box.Place = box.Place with { Y = float.Lerp(box.Place.Y, lift * Height, Ease) };
    }

    private float Hop()
    {
        var seconds = Clock.Seconds + WaveSeconds - Node.Position.X / WaveUnitsPerSecond;
        return MathF.Sin(MathF.PI * MathF.Min((float)(seconds % WaveSeconds) / HopSeconds, 1));
    }

    private void CalmDown(SwatchData color) => _isWaiting = false;
}
