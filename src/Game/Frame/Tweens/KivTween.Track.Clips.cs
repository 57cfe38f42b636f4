/*
 * Each method here builds one clip and hands it to Append, which puts it at the end of the track,
 * gives it the tag of the set and adds its length to that of the track. The order of the calls is
 * therefore the order of play; changes that should overlap belong on different tracks. Moves,
 * scales and turns to a fixed target share AddChange and differ in the TweenValue they pass. The
 * clip is returned to the caller once it has been added.
 */
namespace Pelmora.Frame.Tweens;

public static partial class KivTween
{
    // The clips that a track can play. A clip takes its first value when it starts, so it goes on from where others left off.
    public sealed partial class Track
    {
        /// <summary>
        /// Holds up only the later clips of this track. As the last clip it still delays the end of
        /// the set, which waits for all its tracks.
        /// </summary>
        public KivTweenClip AddWait(float time, Action? endAction = null) => Append(new WaitTweenClip(time, endAction));

        public KivTweenClip AddStepFunction(TweenFunction? func, float time, EaseType ease, Action? endAction = null) =>
            Append(new FunctionClip(func, time, ease, endAction));

        /// <summary>
        /// Every step writes a blend of start and target, so it overwrites what others did to the
        /// position: from 2 to 10, progress 0.25 sets 4.
        /// </summary>
        public KivTweenClip AddMoveTo(Node? obj, Vector3 target, float time, EaseType ease, Action? end = null) =>
            AddChange(obj, TweenValue.Position, target, time, ease, end);

        public KivTweenClip AddLocalMoveTo(Node? obj, Vector3 target, float time, EaseType ease, Action? end = null) =>
            AddChange(obj, TweenValue.LocalPosition, target, time, ease, end);

        /// <summary>Adds an offset to whatever else moves the node.</summary>
        public KivTweenClip AddMoveBy(Node? obj, Vector3 amount, float time, EaseType ease, Action? end = null) =>
            Append(new MoveByTweenClip(obj, TweenValue.Position, amount, time, ease, end));

        public KivTweenClip AddLocalMoveBy(Node? obj, Vector3 amount, float time, EaseType ease, Action? end = null) =>
            Append(new MoveByTweenClip(obj, TweenValue.LocalPosition, amount, time, ease, end));

        /// <summary>An offset that rides on top of a move which another track sets anew in every frame.</summary>
        public KivTweenClip AddMoveToModifier(Node? obj, Vector3 amount, float time, EaseType ease, Action? end = null) =>
            Append(new MoveByTweenClip(obj, TweenValue.Position, amount, time, ease, end)
            {
                RidesOnMove = true,
                Previous = _clips.LastOrDefault() is MoveByTweenClip { RidesOnMove: true } last ? last : null,
            });

        /// <summary>
        /// If the node is gone at the start, this clip does not call EndAtStart as position and
        /// scale clips do, so do not rely on the end action then.
        /// </summary>
        public KivTweenClip AddUIMoveTo(Node? rect, Vector2 target, float time, EaseType ease, Action? end = null) =>
            AddChange(rect, TweenValue.Place, new(target, 0), time, ease, end);

        public KivTweenClip AddUIMoveBy(Node? rect, Vector2 amount, float time, EaseType ease, Action? end = null) =>
            Append(new MoveByTweenClip(rect, TweenValue.Place, new(amount, 0), time, ease, end));

        /// <summary>Scrolls to a place from 0 to 1 each way.</summary>
        public KivTweenClip AddUIScrollTo(ScrollView view, Vector2 target, float time, EaseType ease, Action? end = null) =>
            AddChange(view.Node, TweenValue.Scroll, new(target, 0), time, ease, end);

        public KivTweenClip AddUIFadeTo(Graphic graphic, float target, float time, EaseType ease, Action? end = null) =>
            AddUIFadeTo([graphic], target, time, ease, end);

        /// <summary>
        /// The graphics are fixed at this call, but their alphas are read when the clip starts.
        /// Each fades from its own: 1 and 0.5 on the way to 0 are 0.5 and 0.25 at half progress.
        /// </summary>
        public KivTweenClip AddUIFadeTo(
            IEnumerable<Graphic> graphics, float target, float time, EaseType ease, Action? end = null) =>
            Append(new FadeTweenClip(graphics, target, time, ease, end));

        public KivTweenClip AddSpriteFadeTo(Drawable sprite, float target, float time, EaseType ease, Action? end = null) =>
            AddSpriteFadeTo([sprite], target, time, ease, end);

        public KivTweenClip AddSpriteFadeTo(
            IEnumerable<Drawable> sprites, float target, float time, EaseType ease, Action? end = null) =>
            Append(new FadeTweenClip(sprites, target, time, ease, end));

        public KivTweenClip AddScaleTo(Node? obj, Vector3 scale, float time, EaseType ease, Action? end = null) =>
            AddChange(obj, TweenValue.Scale, scale, time, ease, end);

        /// <summary>
        /// Sets all three axes alike, so a node scaled (1, 3, 1) ends at (2, 2, 2) for a scale of
        /// 2.
        /// </summary>
        public KivTweenClip AddScaleTo(Node? obj, float scale, float time, EaseType ease, Action? end = null) =>
            AddScaleTo(obj, new Vector3(scale), time, ease, end);

        /// <summary>Turns to world angles; the shorter way round only when that is asked for.</summary>
        public KivTweenClip AddRotateTo(
            Node? obj, Vector3 angle, float time, EaseType ease, Action? end = null, bool minimizeRotation = false) =>
            AddChange(obj, TweenValue.Angles, angle, time, ease, end, minimizeRotation);

        /// <summary>
        /// From 350 to 10 degrees turns back by 340 unless minimizeRotation is set; then the target
        /// becomes 370 and the turn is 20. Each axis is judged alone.
        /// </summary>
        public KivTweenClip AddLocalRotateTo(
            Node? obj, Vector3 angle, float time, EaseType ease, Action? end = null, bool minimizeRotation = false) =>
            AddChange(obj, TweenValue.LocalAngles, angle, time, ease, end, minimizeRotation);

        /// <summary>
        /// Progress is clamped to 0 to 1 here, so an ease that overshoots does not swing past the
        /// target.
        /// </summary>
        public KivTweenClip AddRotateQuaternionTo(Node? obj, Quaternion angle, float time, EaseType ease, Action? end = null) =>
            Append(new RotateQuaternionToTweenClip(obj, angle, time, ease, end));

        /// <summary>
        /// Pass goesShortWay for angles only: it shifts the target by full circles, so a move from
        /// 0 to 500 would end at 140.
        /// </summary>
        private ChangeTweenClip AddChange(
            Node? obj, TweenValue value, Vector3 target, float time, EaseType ease, Action? end, bool goesShortWay = false) =>
            Append(new ChangeTweenClip(obj, value, target, time, ease, end) { GoesShortWay = goesShortWay });
    }
}
