using System.Numerics;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Input;

public enum TouchPhase
{
    Began,
    Moved,
    Still,
    Ended,
    Cancelled,
}

/// <summary>One finger, or the mouse as finger 0, in one step. Places are in reference pixels from the lower left.</summary>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Movement, double Seconds)
{
    private const float StillReach = 10;
    private const double SecondsToRest = 0.3;

    public bool IsDown => Phase is not (TouchPhase.Ended or TouchPhase.Cancelled);

    /// <summary>How long it has lain still.</summary>
    public double StillSeconds { get; private init; }
    private Vector2 StillPlace { get; init; } = Position;

    /// <summary>
    /// It only lies there, as a thumb does that holds the screen. It keeps no other finger from what that one wants to do.
    /// </summary>
    public bool Rests => StillSeconds >= SecondsToRest;

    /// <summary>What it does in the next step, as long as nothing else is known.</summary>
    internal Touch LieStill() =>
        this with { Phase = TouchPhase.Still, Movement = default, StillSeconds = StillSeconds + Clock.StepLength };

    internal Touch GoOn(in Touch news) =>
        Vector2.Distance(news.Position, StillPlace) > StillReach
            ? news with { Movement = Movement + news.Position - Position }
            : news with { Movement = Movement + news.Position - Position, StillPlace = StillPlace, StillSeconds = StillSeconds };
}
