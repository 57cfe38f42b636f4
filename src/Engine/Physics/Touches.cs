using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Physics;

/// <summary>Collects what touches what in a step, and tells it when everything is in its place.</summary>
/// <param name="findVisitors">Adds to the visitors of a trigger whatever is inside it now.</param>
internal sealed class Touches(Action<Collider> findVisitors)
{
    private readonly List<Collider> _triggers = [];
    private readonly List<(Collider One, Collider Other)> _bumps = [];

    public void Watch(Collider collider)
    {
        if (collider.IsTrigger && !_triggers.Contains(collider))
            _triggers.Add(collider);
    }

    public void AddBump(Collider one, Collider other)
    {
        if (!_bumps.Contains((one, other)))
            _bumps.Add((one, other));
    }

    public void Tell()
    {
        var count = _triggers.Count;
        for (var i = 0; i < count; i++)
        {
            if (IsOn(_triggers[i]))
                findVisitors(_triggers[i]);
        }

        for (var i = 0; i < _bumps.Count; i++)
        {
            var (one, other) = _bumps[i];
            if (!one.Exists() || !other.Exists())
                continue;
            TouchListeners.Tell<IContact>(one, other, static (listener, met) => listener.OnContact(met));
            TouchListeners.Tell<IContact>(other, one, static (listener, met) => listener.OnContact(met));
        }

        _bumps.Clear();
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var trigger = _triggers[i];
            // One that was switched off still lets everybody go.
            if (trigger.Visitors.Tell() || IsOn(trigger))
                _triggers[kept++] = trigger;
        }

        _triggers.RemoveRange(kept, count - kept);
    }

    private static bool IsOn(Collider trigger) => trigger is { IsRunning: true, IsTrigger: true };
}
