/*
 * Shakes the cross at random around its resting place and brings it back there. ShakeIncorrectX
 * works out the number of steps from time and frequency, then queues moves that lean to the right
 * and left in turn and get smaller at the end.
 */
namespace Pelmora.Activities.Lab.CrayonSort;

// The cross that shakes its head over a crayon of another colour.
public sealed partial class CrayonSortBox
{
    private KivTween.Set? _animIncorrectX;
    private Vector3? _incorrectXRest;

    public float IncorrectXShakeTime { get; set; } = 0.5f;
    public float IncorrectXShakeFrequency { get; set; } = 2;
    public float IncorrectXShakeIntensity { get; set; } = 2;
    public bool IncorrectXShakeX { get; set; } = true;
    public bool IncorrectXShakeY { get; set; } = true;

    /// <summary>Steps to both sides of its place, and back at the end.</summary>
    public void ShakeIncorrectX()
    {
        _animIncorrectX?.Kill();
        // Kept from the first shake on, because a shake that is cut short leaves the cross off its
        // place, and that must not become the new rest.
        var rest = _incorrectXRest ??= IncorrectX.LocalPosition;
        IncorrectX.LocalPosition = rest;
        var seconds = 0.1f / IncorrectXShakeFrequency;
        // By default a step takes 0.1 / 2 = 0.05 seconds, so 0.5 seconds give 10 steps; taking off
        // 0.001 keeps a rounding error from making it 11.
        var steps = (int)MathF.Ceiling(IncorrectXShakeTime / seconds - 0.001f);
        _animIncorrectX = Tween.CreateSet("Shake");
        var track = _animIncorrectX.AddTrack(0);
        var (right, left) = (Offset(0.5f, 1), Offset(-0.5f, -1));
        switch (steps)
        {
            case <= 1:
                // Move reads the halved time for the way out and the way back, so both fit into
                // one step.
                seconds /= 2;
                Move(right / 2);
                break;
            case 2:
                Move(right / 2);
                break;
            case 3:
                Move(right);
                Move(left / 2);
                break;
            default:
                // Three steps are kept for two half-size moves and the way back. Of 10 steps 7 are
                // free; the last of them leans right, so left and then right follow.
                var free = steps - 3;
                for (var step = 0; step < free; step++)
                    Move(FreeOffset(step));
                Move((free % 2 == 0 ? right : left) / 2);
                Move((free % 2 == 0 ? left : right) / 2);
                break;
        }

        Move(Vector3.Zero);
        _animIncorrectX.Play();

        void Move(Vector3 offset) => track.AddLocalMoveTo(IncorrectX, rest + offset, seconds, EaseType.Linear);
    }

    private Vector3 FreeOffset(int step)
    {
        var near = Chance.Value > 0.5f ? 0.5f : -0.5f;
        return step % 2 == 0 ? Offset(near, 1) : Offset(-near, -1);
    }

    private Vector3 Offset(float from, float to) =>
        new Vector3(IncorrectXShakeX ? Chance.Range(from, to) : 0, IncorrectXShakeY ? Chance.Range(from, to) : 0, 0)
        * IncorrectXShakeIntensity;
}
