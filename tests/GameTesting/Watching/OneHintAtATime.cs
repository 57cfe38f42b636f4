/*
 * Counts the kinds of pointers shown at each look, and reports them when more than one has stayed
 * over several looks in a row. FindBreach keeps the length of that run in _looksTogether, which a
 * single look with one hint or none sets back to 0.
 */
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing.Watching;

/// <summary>Two hands that point at different things, or a hand and an arrow, lead nowhere.</summary>
public sealed class OneHintAtATime : Rule
{
    private const int LooksUnnoticed = 2;

    private int _looksTogether;

    public override int StepsBetweenLooks => 30;

    public override string? FindBreach()
    {
        var hints = HintsNow();
        _looksTogether = hints.Count > 1 ? _looksTogether + 1 : 0;
        // Equality tells of each run only once: with looks 30 steps apart, the third in a row
        // reports and the fourth is silent.
        return _looksTogether == LooksUnnoticed + 1 ? string.Join(" + ", hints) : null;
    }

    private static List<string> HintsNow()
    {
        List<string> hints = [];
        if (Managers.GetManager<DialogManager>() is not { } dialogs)
            return hints;
        if (Hands.Shown != null)
            hints.Add("a hand");
        if (dialogs.GetDialog("PointerDialog")
            is PointerDialog { IsEntered: true, Pointer: { IsActive: true, LocalScale.X: > 0 } })
            hints.Add("a hand in the world");
        if (WorldEnvironment.S_World_Environment?.ExplorePrompt is { } arrows
            && (IsSeen(arrows.UpperPrompt.Node) || IsSeen(arrows.LowerPrompt.Node)))
            hints.Add("an arrow to another district");
        return hints;

        static bool IsSeen(Node arrow) => arrow.IsActive && arrow.Find<CanvasGroup>() is not { Alpha: 0 };
    }
}
