using System.Numerics;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>
/// Beside a button that closes or leaves something. A finger that drums on what was there before gets to it only when it goes on
/// for so long that it surely means it.
/// </summary>
public interface ILeadsBack
{
    /// <summary>
    /// How long a finger has to rest before it gets through, however long the drumming lasts. With 0, long drumming gets through
    /// too.
    /// </summary>
    float RestSeconds => 0;
}

/// <summary>
/// Small children tap twice where they mean to tap once. The second tap is for what the first one met, and not for a button or an
/// item of a list that has moved or risen under the finger since. In a scene, only buttons leave it: toys take every tap.
/// </summary>
internal sealed class SecondTaps
{
    private const double LongestPauseSeconds = 0.95;
    private const double LongestDrummingSeconds = 3;

    /// <summary>
    /// How far beside the first tap a finger may come down again, in reference pixels. What lies there is looked up in rows of
    /// places.
    /// </summary>
    private const float Reach = 90;
    private const int Rows = 5;

    /// <summary>In reference pixels. Buttons breathe and bounce: one that has moved less is still in its place.</summary>
    private const float LeastMove = 20;

    private readonly List<Tap> _taps = [];

    public static SecondTaps Current => App.Current.Get<SecondTaps>();

    private static double Now => App.Current.Clock.UnscaledSeconds;

    /// <summary>
    /// Is told of a press before anybody else. A thing that is not meant by it will not hear of it, but may still be dragged.
    /// </summary>
    public void Judge(PointerEvent pointer)
    {
        _taps.RemoveAll(static tap => Now - tap.Seconds > LongestDrummingSeconds);
        if (pointer.ClickTarget is { } target && (pointer.Under is { IsInterface: true } || target.Find<Control>() != null)
            && FindTapBefore(target, pointer.Position) is { } earlier)
        {
            // Elsewhere a child that drums gets on after a second.
            if (target.Find<ILeadsBack>() != null)
                _taps.Add(earlier with { Seconds = Now });
            pointer.MayClick = false;
            if (pointer.PressTarget == target)
                pointer.PressTarget = null;
            return;
        }

        // A tap that meets no button, since something is on its way out there, belongs to the drumming.
        if (pointer.ClickTarget == null
            && _taps.FindLast(tap => IsFollowed(tap, pointer.Position, LongestPauseSeconds)) is { } last)
            _taps.Add(last with { Seconds = Now, IsForWaysBack = true });

        pointer.Surroundings.Clear();
        for (var i = 0; i < Rows * Rows; i++)
        {
            var place = pointer.Position + Reach * (new Vector2(i % Rows, i / Rows) * 2 / (Rows - 1) - Vector2.One);
            if (Listeners.Find<IPointerClick>(PointerRouter.Current.Find(place)?.Node) is not { } neighbour)
                continue;
            var thing = ThingAt(neighbour, place);
            pointer.Surroundings[thing] = PlaceOf(thing);
        }

        // What the first tap has met takes the second one wherever it is by then.
        if (pointer.ClickTarget is { } met)
            pointer.Surroundings[ThingAt(met, pointer.Position)] = null;
    }

    /// <summary>To be told that a finger is lifted, before anything comes of it.</summary>
    public void Remember(PointerEvent pointer)
    {
        if (pointer.MayClick && Vector2.Distance(pointer.Position, pointer.PressPosition) < Reach)
            _taps.Add(new(pointer.PressPosition, Now, new(pointer.Surroundings))
            {
                MayGoOn = pointer.ClickTarget is not { } met || met.Find<ILeadsBack>() != null,
            });
    }

    /// <summary>A tap here that did not find the target yet, or found it elsewhere.</summary>
    private Tap? FindTapBefore(Node target, Vector2 place)
    {
        var thing = ThingAt(target, place);
        var usableSince = target.Find<Control>()?.UsableSince ?? 0;
        var wayBack = target.Find<ILeadsBack>();
        var rest = wayBack?.RestSeconds ?? 0;
        return _taps.Find(tap => IsFollowed(tap, place, Math.Max(LongestPauseSeconds, tap.MayGoOn ? rest : 0))
            && (!tap.IsForWaysBack || wayBack != null)
            // Before it could be used, it was nothing to wish for.
            && (rest > 0 || Now - Math.Max(tap.FirstSeconds, usableSince) <= LongestDrummingSeconds)
            && (usableSince >= tap.Seconds || !tap.Surroundings.TryGetValue(thing, out var then)
                || then is { } before && Vector2.Distance(before, PlaceOf(thing)) > LeastMove));
    }

    private static bool IsFollowed(Tap tap, Vector2 place, double pauseSeconds) =>
        Now - tap.Seconds <= pauseSeconds && Vector2.Distance(tap.Place, place) < Reach;

    private static Vector2 PlaceOf(Node thing) => thing.FindInParents<Canvas>()?.ScreenPoint(thing) ?? default;

    private static Node ThingAt(Node target, Vector2 place)
    {
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is IPointerList { } list && list.ItemAt(place) is { } item)
                return item;
        }

        return target;
    }

    private sealed record Tap(Vector2 Place, double Seconds, Dictionary<Node, Vector2?> Surroundings)
    {
        /// <summary>When the drumming began that it belongs to.</summary>
        public double FirstSeconds { get; } = Seconds;

        /// <summary>Nothing came of it, as on a curtain, or it led back to where the next way back lies.</summary>
        public bool MayGoOn { get; init; }

        /// <summary>It only keeps the finger from leaving.</summary>
        public bool IsForWaysBack { get; init; }
    }
}
