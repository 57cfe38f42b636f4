namespace Pelmora.Frame.Tweens;

/// <summary>
/// Everything in the game that moves, fades or waits for a while. A <see cref="Set"/> holds tracks that play side by side,
/// and each <see cref="Track"/> plays its clips one after another. The operations here that take a target make, play and
/// return a set with a single clip.
/// </summary>
public static partial class KivTween
{
    internal static TweenDriver Driver => App.Current.Get<TweenDriver>();

    public static Set CreateSet(string tag = "", Action? end = null)
    {
        var set = new Set(tag);
        set.SetEndAction(end);
        return set;
    }

    /// <summary>Ends all sets with this tag where they are, paused ones too; their end actions do not run.</summary>
    public static void KillTweensWithTag(string tag) => Driver.Kill(set => set.Tag == tag);

    public static void KillTweens() => Driver.Kill(_ => true);

    /// <summary>Ends all sets where they are and runs their end actions.</summary>
    public static void EndTweens() => Driver.ForceEnd();

    public static void PrintSets() => Log.Message(Driver.Describe());

    public static Set Wait(float time, Action? endAction, string? tag = null)
    {
        var set = CreateSet(Or(tag, "Instant Wait Clip"), endAction);
        set.AddTrack(1).AddWait(time);
        set.Play();
        return set;
    }

    public static Set StepFunction(
        TweenFunction function, float time, EaseType ease, Action? endAction = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant Step Clip"), endAction, delay, track => track.AddStepFunction(function, time, ease));

    public static Set MoveTo(
        Node? obj, Vector3 target, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant MoveTo Clip"), end, delay, track => track.AddMoveTo(obj, target, time, ease));

    public static Set MoveBy(
        Node? obj, Vector3 amount, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant MoveBy Clip"), end, delay, track => track.AddMoveBy(obj, amount, time, ease));

    public static Set LocalMoveTo(
        Node? obj, Vector3 target, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant LocalMoveBy Clip"), end, delay, track => track.AddLocalMoveTo(obj, target, time, ease));

    public static Set LocalMoveBy(
        Node? obj, Vector3 amount, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant LocalMoveBy Clip"), end, delay, track => track.AddLocalMoveBy(obj, amount, time, ease));

    public static Set UIMoveBy(
        Node? rect, Vector2 amount, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant UI Move By Clip"), end, delay, track => track.AddUIMoveBy(rect, amount, time, ease));

    public static Set UIFadeTo(
        Graphic graphic, float target, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        UIFadeTo([graphic], target, time, ease, end, delay, tag);

    public static Set UIFadeTo(
        IEnumerable<Graphic> graphics, float target, float time, EaseType ease, Action? end = null,
        float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant UI Fade To Clip"), end, delay, track => track.AddUIFadeTo(graphics, target, time, ease));

    public static Set ScaleTo(
        Node? obj, Vector3 target, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant Scale To Clip"), end, delay, track => track.AddScaleTo(obj, target, time, ease));

    public static Set ScaleTo(
        Node? obj, float target, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        ScaleTo(obj, new Vector3(target), time, ease, end, delay, tag);

    /// <summary>Turns to local angles, each the way its number says and not the shorter way.</summary>
    public static Set RotateTo(
        Node? obj, Vector3 target, float time, EaseType ease, Action? end = null, float delay = 0, string? tag = null) =>
        Play(Or(tag, "Instant Rotate To Clip"), end, delay, track => track.AddLocalRotateTo(obj, target, time, ease));

    private static string Or(string? tag, string standard) => string.IsNullOrEmpty(tag) ? standard : tag;

    private static Set Play(string tag, Action? end, float delay, Action<Track> fill)
    {
        var set = CreateSet(tag, end);
        fill(set.AddTrack(1));
        set.SetDelay(delay);
        set.Play();
        return set;
    }
}
