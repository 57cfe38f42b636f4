using System.Numerics;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>
/// Small children tap twice where they mean to tap once. The second tap is for what the first one met, and not for a button or an
/// item of a list that has moved or risen under the finger since. What stands in a scene takes every tap.
/// </summary>
internal sealed class SecondTaps
{
    private const double LongestPauseSeconds = 0.95;

    /// <summary>A finger comes down beside where it was. What lies there is looked up in three rows of three places, so far apart.</summary>
    private const float Spacing = 60;

    private readonly List<Tap> _taps = [];

    public static SecondTaps Current => App.Current.Get<SecondTaps>();

    private static double Now => App.Current.Clock.UnscaledSeconds;

    /// <summary>To be told of a press before anybody else. Whoever is not meant by it will not hear of it, but may still be dragged.</summary>
    public void Judge(PointerEvent pointer)
    {
        _taps.RemoveAll(static tap => Now - tap.Seconds > LongestPauseSeconds);
        if (pointer is { ClickTarget: { } target, Under.IsInterface: true } && HasComeSince(target, pointer.Position))
        {
            pointer.MayClick = false;
            if (pointer.PressTarget == target)
                pointer.PressTarget = null;
            return;
        }

        pointer.Surroundings = new object?[9];
        for (var i = 0; i < 9; i++)
        {
            var place = pointer.Position + Spacing * new Vector2(i % 3 - 1, i / 3 - 1);
            if (Listeners.Find<IPointerClick>(App.Current.Get<Canvases>().Find(place)?.Node) is { } neighbour)
                pointer.Surroundings[i] = ThingAt(neighbour, place);
        }
    }

    /// <summary>To be told that a finger is lifted, before anything comes of it.</summary>
    public void Remember(PointerEvent pointer)
    {
        if (pointer.MayClick && Vector2.Distance(pointer.Position, pointer.PressPosition) < Spacing)
            _taps.Add(new(pointer.PressPosition, Now, pointer.Surroundings));
    }

    private bool HasComeSince(Node target, Vector2 place)
    {
        var thing = ThingAt(target, place);
        var usableSince = target.Find<Control>()?.UsableSince ?? 0;
        foreach (var tap in _taps)
        {
            var (column, row) = (MathF.Round((place.X - tap.Place.X) / Spacing), MathF.Round((place.Y - tap.Place.Y) / Spacing));
            if (MathF.Abs(column) <= 1 && MathF.Abs(row) <= 1 && (usableSince >= tap.Seconds || tap.Surroundings[(int)(4 + column + 3 * row)] != thing))
                return true;
        }

        return false;
    }

    private static object ThingAt(Node target, Vector2 place)
    {
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is IPointerList { } list && list.ItemAt(place) is { } item)
                return item;
        }

        return target;
    }

    private sealed record Tap(Vector2 Place, double Seconds, object?[] Surroundings);
}
