using Pelmora.Engine.Running;

namespace Pelmora.Engine.Platform;

/// <summary>Tells how many steps of 1/60 s a real frame has to play.</summary>
public sealed class StepPacer
{
    private const int MostSteps = 4;

    // Screens that call themselves 60 Hz are a little off. Without this a step would now and then be left out or doubled.
    private const double Tolerance = 0.15;

    private double _owed;
    private double _missed;

    /// <summary>Has the game make up for time that passed before its clock began, as fast as for a late frame.</summary>
    public void CatchUp(double seconds) => _missed += seconds / Clock.StepLength;

    /// <param name="seconds">How long the last frame took.</param>
    /// <param name="keepsUp">Makes up for the time that a late frame loses.</param>
    public int StepsFor(double seconds, bool keepsUp = false)
    {
        var steps = seconds / Clock.StepLength;
        var whole = Math.Round(steps);
        _owed += whole >= 1 && Math.Abs(steps - whole) < Tolerance ? whole : steps;

        var due = (int)Math.Floor(_owed + 1e-9);
        // When a frame is later than that, play slows down instead of leaping ahead.
        _owed = Math.Max(0, _owed - due);
        if (keepsUp)
            _missed += Math.Max(0, due - MostSteps);
        due = Math.Min(due, MostSteps);
        var more = (int)Math.Min(_missed, MostSteps - due);
        _missed -= more;
        return due + more;
    }

    /// <summary>How long until the next step is due.</summary>
    public double SecondsToNext => (1 - _owed) * Clock.StepLength;
}
