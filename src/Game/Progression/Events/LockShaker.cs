namespace Pelmora.Progression.Events;

/// <summary>Lets what is locked shake its head, each thing once at a time.</summary>
public sealed class LockShaker(Component owner)
{
    private static readonly (float Way, float Seconds, EaseType Ease)[] Moves =
    [
        (-1, 0.07f, EaseType.EaseOutQuad), (1.5f, 0.1f, EaseType.EaseInOutQuad), (-0.8f, 0.08f, EaseType.EaseInOutQuad),
        (0.4f, 0.05f, EaseType.EaseInOutQuad), (-0.1f, 0.05f, EaseType.EaseInOutQuad),
    ];

    private readonly HashSet<Node> _shaking = [];

    /// <summary>False while it still shakes.</summary>
    /// <param name="intensity">in units of its surroundings</param>
    public bool Shake(Node thing, float intensity)
    {
        if (!_shaking.Add(thing))
            return false;
        var rest = thing.LocalPosition;
        var shake = owner.Tween.CreateSet("shake", () =>
        {
            thing.LocalPosition = rest;
            _shaking.Remove(thing);
        });
        var track = shake.AddTrack(0);
        foreach (var (way, seconds, ease) in Moves)
            track.AddLocalMoveBy(thing, new(way * intensity * App.Current.Get<Chance>().Range(0.9f, 1.1f), 0, 0), seconds, ease);
        shake.Play();
        return true;
    }
}
