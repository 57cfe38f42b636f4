/*
 * Turns wheel notches, touchpad zoom and mouse drags into a pair of fingers that begins, moves and
 * ends over several steps. Zoom, Turn, Grip and Release only note what is wanted; Take, called
 * once a step, shows and reports it. A grip shuts out zooming until it is released. A shown pair
 * ends in one Take before another begins in a later one.
 */
using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Input;

/// <summary>Makes two fingers out of what wheel, touchpad and a dragging mouse do.</summary>
internal sealed class PinchMaker
{
    private const float ZoomPerNotch = 1.2f;
    private const int StepsToRest = 15;
    private const float NewPlaceDistance = 60;
    private static readonly Vector2 ReachAtStart = new(200, 0);

    private (Vector2 Center, Vector2 Reach)? _shown;
    private Vector2 _start;
    private Vector2 _grip;
    private bool _isGripped;
    private bool _gripTurnsAndSpreads;
    private bool _isOver;
    private int _stepsAtRest;
    private float _zoomLeft;

    /// <summary>Goes on zooming where it began, also when the mouse shakes a little meanwhile.</summary>
    public void Zoom(Vector2 pointer, float factor)
    {
        if (_isGripped || factor <= 0 || factor == 1)
            return;
        _start = pointer;
        // Too far from the shown centre, the old pair ends in the next Take; _zoomLeft is kept for
        // the pair that begins here afterwards.
        _isOver |= _shown is { } shown && Vector2.Distance(shown.Center, pointer) > NewPlaceDistance;
        // Logarithms add where factors multiply: two notches of 1.2 wait as 0.365, a zoom of 1.44.
        _zoomLeft += MathF.Log(factor);
    }

    public void Turn(Vector2 pointer, float notches) => Zoom(pointer, MathF.Pow(ZoomPerNotch, notches));

    public void Grip(TouchPhase phase, Vector2 position, bool turnsAndSpreads)
    {
        _grip = position;
        if (phase == TouchPhase.Began)
        {
            Release();
            (_start, _isGripped, _gripTurnsAndSpreads) = (position, true, turnsAndSpreads);
        }
        else if (phase is TouchPhase.Ended or TouchPhase.Cancelled)
        {
            Release();
        }
    }

    public void Release()
    {
        // With nothing shown there is nothing to end, and a flag set here would cut off the next
        // pair right after its first step.
        _isOver = _shown != null;
        _isGripped = false;
        _zoomLeft = 0;
    }

    public Pinch? Take()
    {
        if (_shown is not { } shown)
        {
            if (!_isGripped && _zoomLeft == 0)
                return null;
            _stepsAtRest = 0;
            return Show(TouchPhase.Began, (_start, ReachAtStart), (_start, ReachAtStart));
        }

        if (_isOver || _stepsAtRest > StepsToRest)
        {
            // Show sets _shown again, so it can only be cleared afterwards.
            var last = Show(TouchPhase.Ended, shown, shown);
            (_shown, _isOver) = (null, false);
            return last;
        }

        var next = _isGripped ? Gripped() : Zoomed(shown);
        _stepsAtRest = next == shown && !_isGripped ? _stepsAtRest + 1 : 0;
        return Show(next == shown ? TouchPhase.Still : TouchPhase.Moved, shown, next);
    }

    // The mouse holds the right one of the two fingers; the left one does the same on the other side.
    private (Vector2 Center, Vector2 Reach) Gripped() =>
        _gripTurnsAndSpreads ? (_start, ReachAtStart + _grip - _start) : (_grip, ReachAtStart);

    // A wheel comes in notches; spread over some steps, they look like fingers.
    private (Vector2 Center, Vector2 Reach) Zoomed((Vector2 Center, Vector2 Reach) shown)
    {
        // One notch, 0.182, gives a quarter first, 0.046 or a zoom of 1.047. The last bit goes
        // whole, so that _zoomLeft comes to 0 and the pair to rest.
        var step = MathF.Abs(_zoomLeft) < 0.002f ? _zoomLeft : _zoomLeft * 0.25f;
        _zoomLeft -= step;
        return (shown.Center, shown.Reach * MathF.Exp(step));
    }

    private Pinch Show(TouchPhase phase, (Vector2 Center, Vector2 Reach) before, (Vector2 Center, Vector2 Reach) now)
    {
        _shown = now;
        // A grip dragged 200 to the left of its start brings both fingers together; the next step
        // must not divide by that length of 0.
        return new(
            phase,
            now.Center + now.Reach,
            now.Center - now.Reach,
            before.Reach == default ? 1 : now.Reach.Length() / before.Reach.Length(),
            Angles.Difference(AngleOf(before.Reach), AngleOf(now.Reach)));
    }

    private static float AngleOf(Vector2 reach) => float.RadiansToDegrees(MathF.Atan2(reach.Y, reach.X));
}
