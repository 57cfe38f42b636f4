namespace Pelmora.Frame.Tweens;

/// <summary>The sets of one component under one tag. Killing them leaves alone what others play under the same tag.</summary>
public sealed class TweenGroup(Component owner, string tag)
{
    private readonly List<KivTween.Set> _sets = [];

    /// <summary>To be played before the group makes another.</summary>
    public KivTween.Set CreateSet(Action? end = null) => Keep(owner.Tween.CreateSet(tag, end));
    public KivTween.Set Wait(float time, Action end) => Keep(owner.Tween.Wait(time, end, tag));

    public KivTween.Set StepFunction(TweenFunction function, float time, EaseType ease, Action? end = null) =>
        Keep(owner.Tween.StepFunction(function, time, ease, end, tag: tag));

    /// <summary>Ends them where they are, without their end actions.</summary>
    public void Kill()
    {
        _sets.ForEach(set => set.Kill());
        _sets.Clear();
    }

    private KivTween.Set Keep(KivTween.Set set)
    {
        _sets.RemoveAll(old => !old.Active);
        _sets.Add(set);
        return set;
    }
}
