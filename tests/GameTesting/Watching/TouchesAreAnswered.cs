/*
 * Searches the screen at each look for a place where a touch would be taken, and reports when none
 * was found for too long. FindBreach counts the looks in vain, and starts again at 0 while the
 * game loads or only waits. IsAnswered tries places through Answers and keeps the last good one in
 * _answering, to be tried first next time and named in the report.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;

namespace Pelmora.Testing.Watching;

/// <summary>A child who may do nothing goes away.</summary>
public sealed class TouchesAreAnswered : Rule
{
    private const int LongestWait = 20;

    private int _seconds;
    private Vector2 _answering = new(0.5f);

    public override string? FindBreach()
    {
        _seconds = IsWatching() || IsAnswered() ? 0 : _seconds + 1;
        // Looks come every 60 steps and count as seconds; the 21st in vain reports, and later ones
        // stay silent.
        return _seconds == LongestWait + 1 ? $"nothing answers for {LongestWait} s, under {Under(_answering)}" : null;
    }

    private static bool IsWatching() =>
        Managers.GetManager<LocationManager>() is not { IsReady: true, CurrentLocation: { IsActive: true, OnlyWaits: false } }
        || Managers.DialogManager.IsActiveUI("LoadingScreen");

    private bool IsAnswered()
    {
        if (Answers(_answering))
            return true;
        for (var y = 0.05f; y < 1; y += 0.1f)
        {
            for (var x = 0.05f; x < 1; x += 0.1f)
            {
                if (!Answers(new(x, y)))
                    continue;
                _answering = new(x, y);
                return true;
            }
        }

        return false;
    }

    private static bool Answers(Vector2 place)
    {
        var input = Managers.InputManager;
        var hit = PointerRouter.Current.Find(place * App.Current.Get<Screen>().Size);
        // Outside the interface, even over nothing, active input with any entry in Downs, Taps or
        // Drags is enough.
        if (hit is not { IsInterface: true } && input.Active
            && input.Downs.All.Length + input.Taps.All.Length + input.Drags.All.Length > 0)
            return true;
        if (hit?.Node is not { } node || node.IsBelow(Managers.TutorialManager.Node) && Hands.Shown == null)
            return false;
        // A touch on a picture inside a button counts for the button, so the parents are asked
        // too. A Control that is not usable is passed over, and the climb goes on.
        for (; node != null; node = node.Parent)
        {
            foreach (var component in node.Components)
            {
                if (component is IPointerClick or IPointerDown or IDrag && component.IsRunning
                    && component is not Control { IsUsable: false })
                    return true;
            }
        }

        return false;
    }

    private static string Under(Vector2 place) =>
        PointerRouter.Current.Find(place * App.Current.Get<Screen>().Size)?.Node.Path ?? "nothing";
}
