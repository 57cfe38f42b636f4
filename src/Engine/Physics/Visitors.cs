using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Physics;

/// <summary>What is inside a trigger. From step to step it tells who came, stayed and left.</summary>
internal sealed class Visitors(Collider trigger)
{
    private List<Collider> _before = [];
    private List<Collider> _now = [];

    /// <summary>Somebody who is inside in this step; each is named once.</summary>
    public void Add(Collider visitor) => _now.Add(visitor);

    /// <summary>False when nobody is left who would have to be told anything.</summary>
    public bool Tell()
    {
        // Listeners may destroy, move or switch off anything; the lists change only in the next step.
        var (before, now) = (_before, _now);
        for (var i = 0; i < before.Count; i++)
        {
            if (!Contains(now, before[i], i))
                Tell<ITriggerExit>(before[i], static (one, other) => one.OnTriggerExit(other));
        }

        for (var i = 0; i < now.Count; i++)
        {
            if (Contains(before, now[i], i))
                Tell<ITriggerStay>(now[i], static (one, other) => one.OnTriggerStay(other));
            else
                Tell<ITriggerEnter>(now[i], static (one, other) => one.OnTriggerEnter(other));
        }

        before.Clear();
        (_before, _now) = (now, before);
        return now.Count > 0;
    }

    /// <summary>Most are at the place where they were in the last step.</summary>
    private static bool Contains(List<Collider> all, Collider wanted, int place) =>
        place < all.Count && all[place] == wanted || all.Contains(wanted);

    private void Tell<T>(Collider visitor, Action<T, Collider> news) where T : class
    {
        if (!visitor.Exists() || !trigger.Exists())
            return;
        TouchListeners.Tell(trigger, visitor, news);
        // Another trigger counts its visitors itself.
        if (!visitor.IsTrigger)
            TouchListeners.Tell(visitor, trigger, news);
    }
}
