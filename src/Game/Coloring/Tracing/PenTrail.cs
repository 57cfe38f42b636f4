using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Coloring.Tracing;

/// <summary>Lets the child's pen sparkle, and play a scale as it goes.</summary>
public sealed class PenTrail : Component
{
    /// <summary>In reference pixels of the screen. Anything shorter is a tap.</summary>
    private const float ShortestLine = 50;
    private const float WayOfANote = 170;

    private static readonly SoundId[] Scale =
        [
            "Tracing_Note1", "Tracing_Note2", "Tracing_Note3", "Tracing_Note4", "Tracing_Note5", "Tracing_Note6",
            "Tracing_Note7", "Tracing_Note8",
        ];

    private Vector2 _start;
    private float _way;
    private int _notes;

    /// <summary>Placed from the lower left of the screen.</summary>
    public required Particles Sparks { get; set; }
    public bool IsDrawing { get; private set; }

    /// <summary>Tells where on the screen it began.</summary>
    public event Action<Vector2>? LineDrawn;

    /// <summary>For touches beside the page.</summary>
    public void Twinkle(PointerEvent pointer)
    {
        Sparks.Node.UseBox().Place = pointer.Position;
        Sparks.Clear();
        Sparks.Play();
        Managers.SoundManager.PlaySound(Chance.Pick(Scale));
    }

    protected override void OnEnabled()
    {
        Listen(SignalType.ColoringStrokeBegan, Begin);
        Listen(SignalType.ColoringStrokeEnded, End);
        Listen(Managers.InputManager.Downs, MoveTo);
        Listen(Managers.InputManager.Updates, Follow);
    }

    private void MoveTo(Vector2 screen) => Sparks.Node.UseBox().Place = screen;

    private void Begin()
    {
        (IsDrawing, _start, _way, _notes) = (true, Sparks.Node.UseBox().Place, 0, 0);
        PlayNote();
    }

    private void Follow(Vector2 screen)
    {
        if (!IsDrawing)
            return;
        var box = Sparks.Node.UseBox();
        var moved = Vector2.Distance(box.Place, screen);
        (box.Place, _way) = (screen, _way + moved);
        if (moved > 1)
            Sparks.Emit(1);
        if (_way >= _notes * WayOfANote)
            PlayNote();
    }

    private void End()
    {
        IsDrawing = false;
        if (_way < ShortestLine)
            return;
        Sparks.Play();
        LineDrawn?.Invoke(_start);
    }

    /// <summary>Up the scale, and down again.</summary>
    private void PlayNote()
    {
        var top = Scale.Length - 1;
        Managers.SoundManager.PlaySound(Scale[top - Math.Abs(_notes % (2 * top) - top)]);
        _notes = Math.Max(_notes + 1, (int)(_way / WayOfANote));
    }
}
