namespace Pelmora.Testing.Watching;

/// <summary>A hand that shows something beyond the edge of the screen teaches nothing.</summary>
public sealed class HandsStayInView : Rule
{
    /// <summary>In a narrower window the game stands between black bars.</summary>
    private const float NarrowestAspect = 4 / 3f;

    private IReadOnlyList<OnboardingGesturePrompt>? _seen;

    public override string? FindBreach()
    {
        if (Hands.Shown is not { CanvasRef: { } canvas } hand || hand.Prompts == _seen)
            return null;
        _seen = hand.Prompts;
        var reach = canvas.Size / 2;
        var aside = _seen.SelectMany(prompt => prompt.Positions)
            .Where(place => MathF.Abs(place.X) > reach.X || MathF.Abs(place.Y) > reach.Y).ToList();
        return aside.Count > 0 && reach.X / reach.Y >= NarrowestAspect - 0.01f
            ? $"{Managers.LocationManager.CurrentLocationName} shows what to do at {aside[0]}, beyond {reach}"
            : null;
    }
}
