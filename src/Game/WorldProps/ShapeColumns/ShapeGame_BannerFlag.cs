/*
 * Shows a flag with exactly one of its shapes enabled, and plays its rolls, taps and celebrations.
 * Roll and RollFinal both go through Show, while CelebrateStart and CelebrateEnd share _isCorrect,
 * so that the sounds mark only a change between matched and unmatched.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.ShapeColumns;

/// <summary>One flag of a banner, which shows one shape at a time.</summary>
public sealed class ShapeGame_BannerFlag : Component
{
    private bool _isCorrect;

    /// <summary>Has the triggers "Roll", "RollFinal" and "Tap".</summary>
    public required Animator Animator { get; set; }

    /// <summary>One of each for every shape.</summary>
    [OneForEach(typeof(ShapeGame), nameof(ShapeGame.ShapeCount))] public required IReadOnlyList<Drawable> Shapes { get; set; }
    [OneForEach(nameof(Shapes))] public required IReadOnlyList<Particles> ShapeParticles { get; set; }

    /// <summary>Passes by with any shape.</summary>
    public void Roll(float speed) => Show(Chance.Range(0, Shapes.Count), speed, "Roll");

    /// <summary>Comes, and stays.</summary>
    public void RollFinal(float speed, int shape)
    {
        // Cleared without a sound, so that a CelebrateEnd after this does not report a lost match.
        _isCorrect = false;
        Show(shape, speed, "RollFinal");
    }

    public void Tap()
    {
        // Show leaves the speed of the last roll on the animator, which would otherwise carry over
        // to the tap.
        Animator.Speed = 1;
        Animator.SetTrigger("Tap");
        this.PlayHere("Neighborhood_Individual_Flag_Rustle");
    }

    public void CelebrateStart(int shape)
    {
        // Repeated calls restart the particles, but only the first is heard.
        if (!_isCorrect)
            this.PlayHere("Neighborhood_Match");
        _isCorrect = true;
        ShapeParticles[shape].Play();
    }

    public void CelebrateEnd(bool withSound)
    {
        if (_isCorrect && withSound)
            this.PlayHere("Neighborhood_Lost_Match");
        _isCorrect = false;
        foreach (var particles in ShapeParticles)
            particles.Stop();
    }

    private void Show(int shape, float speed, [NamesParameter] string trigger)
    {
        for (var i = 0; i < Shapes.Count; i++)
            Shapes[i].Enabled = i == shape;
        Animator.Speed = speed;
        // A trigger still pending from an earlier call could otherwise fire as well as the new
        // one.
        Animator.ResetAllTriggers();
        Animator.SetTrigger(trigger);
    }
}
