using System.Text;

namespace Pelmora.Frame.Tweens;

/// <summary>Steps every playing set once per frame, in the order in which they began.</summary>
internal sealed class TweenDriver
{
    private readonly List<KivTween.Set> _sets = [];
    private int _stepping = -1;

    public TweenDriver() => App.Current.During(Stage.Update, Step);

    /// <summary>False when the set is in the list already, as a paused one is.</summary>
    public bool Add(KivTween.Set set)
    {
        if (_sets.Contains(set))
            return false;
        _sets.Add(set);
        return true;
    }

    public void Remove(KivTween.Set set)
    {
        var place = _sets.IndexOf(set);
        if (place < 0)
            return;
        _sets.RemoveAt(place);
        // The sets behind it have moved up by one place, and none of them may miss its step.
        if (place <= _stepping)
            _stepping--;
    }

    public void Kill(Func<KivTween.Set, bool> isMeant)
    {
        for (var i = _sets.Count - 1; i >= 0; i--)
        {
            if (isMeant(_sets[i]))
                _sets[i].Kill();
        }
    }

    public void ForceEnd()
    {
        foreach (var set in _sets.ToArray())
            set.ForceEnd();
    }

    public string Describe()
    {
        var text = new StringBuilder("Kiv Tween Comps:\n");
        foreach (var set in _sets)
            text.Append($"Set: {set.Tag} - {(set.Active ? "Active" : "Inactive")}\n");
        return _sets.Count == 0 ? text.Append("EMPTY").ToString() : text.ToString();
    }

    private void Step()
    {
        var seconds = App.Current.Clock.DeltaSeconds;
        // Sets that begin during the walk get their first step in it.
        for (_stepping = 0; _stepping < _sets.Count; _stepping++)
            Step(_sets[_stepping], seconds);
        _stepping = -1;
    }

    private static void Step(KivTween.Set set, float seconds)
    {
        try
        {
            set.Update(seconds);
        }
        catch (Exception exception) when (!App.Current.Settings.ThrowFailures)
        {
            Log.Error($"The tween set '{set.Tag}' failed and is stopped: {exception}");
            set.Kill();
        }
    }
}
