namespace Pelmora.Frame.Dialogs;

/// <summary>Something that turns in changing colours while the game needs a moment.</summary>
public sealed class Spinner_Ctrl : DialogController
{
    private const float DegreesPerSecond = -180;
    private const float ColorSeconds = 0.5f;

    private float _seconds;

    public required Node Spinner { get; set; }
    public required Image SpinnerIcon { get; set; }
    public IReadOnlyList<Color> Colors { get; set; } = [Color.White];

    protected override void OnEnter()
    {
        _seconds = ColorSeconds;
        base.OnEnter();
    }

    protected override void Update()
    {
        var delta = Clock.DeltaSeconds;
        Spinner.LocalRotation *= Angles.Turn(0, 0, DegreesPerSecond * delta);

        // Each colour is held for a while, and then blends into the next for as long.
        _seconds += delta;
        var (round, rest) = Math.DivRem((int)(_seconds / ColorSeconds), 2);
        var blend = rest == 1 ? _seconds / ColorSeconds % 1 : 0;
        SpinnerIcon.Color = Color.Lerp(Colors[round % Colors.Count], Colors[(round + 1) % Colors.Count], blend);
    }
}
