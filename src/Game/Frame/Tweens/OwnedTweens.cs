using static Pelmora.Frame.Tweens.KivTween;

namespace Pelmora.Frame.Tweens;

/// <summary>
/// The operations of <see cref="KivTween"/> on a component's <c>Tween</c>. Their sets are killed when the component is destroyed,
/// or when it is switched off if they were made in its enable step.
/// </summary>
public static class OwnedTweens
{
    extension(TweenOwner owner)
    {
        public Set CreateSet(string tag = "", Action? end = null) => owner.Own(KivTween.CreateSet(tag, end));

        public Set Wait(float time, Action? endAction, string? tag = null) => owner.Own(KivTween.Wait(time, endAction, tag));

        public Set StepFunction(TweenFunction function, float time, EaseType ease, Action? endAction = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.StepFunction(function, time, ease, endAction, delay, tag));

        public Set MoveTo(Node? obj, Vector3 target, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.MoveTo(obj, target, time, ease, end, delay, tag));

        public Set MoveBy(Node? obj, Vector3 amount, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.MoveBy(obj, amount, time, ease, end, delay, tag));

        public Set LocalMoveTo(Node? obj, Vector3 target, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.LocalMoveTo(obj, target, time, ease, end, delay, tag));

        public Set LocalMoveBy(Node? obj, Vector3 amount, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.LocalMoveBy(obj, amount, time, ease, end, delay, tag));

        public Set UIMoveBy(Node? rect, Vector2 amount, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.UIMoveBy(rect, amount, time, ease, end, delay, tag));

        public Set UIFadeTo(Graphic graphic, float target, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.UIFadeTo(graphic, target, time, ease, end, delay, tag));

        public Set UIFadeTo(
            IEnumerable<Graphic> graphics, float target, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.UIFadeTo(graphics, target, time, ease, end, delay, tag));

        public Set ScaleTo(Node? obj, Vector3 target, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.ScaleTo(obj, target, time, ease, end, delay, tag));

        public Set ScaleTo(Node? obj, float target, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.ScaleTo(obj, target, time, ease, end, delay, tag));

        public Set RotateTo(Node? obj, Vector3 target, float time, EaseType ease, Action? end = null,
            float delay = 0, string? tag = null) =>
            owner.Own(KivTween.RotateTo(obj, target, time, ease, end, delay, tag));

        /// <summary>
        /// Ends what is played under these tags on the component's screen, where it is and without end actions. The screen is the
        /// component's node with all below it, and for a location its whole scene.
        /// </summary>
        public void Kill(params ReadOnlySpan<string> tags)
        {
            foreach (var tag in tags)
                Driver.Kill(set => set.Tag == tag && set.Owner?.Node is { } player && owner.Component switch
                {
                    LocationController location => player.Scene == location.Node.Scene,
                    var component => player.IsBelow(component.Node),
                });
        }

        /// <summary>Ends all that the component itself plays, where it is and without end actions.</summary>
        public void KillAll() => Driver.Kill(set => set.Owner == owner.Component);

        private Set Own(Set set) => set.EndWith(owner.Component);
    }
}
