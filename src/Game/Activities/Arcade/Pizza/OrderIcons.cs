namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>A picture that stands for one kind of something, on the monitor and on the receipt.</summary>
public sealed class ResultDetail<T>(Node icon, T type) where T : struct, Enum
{
    public void Setup(T kind) => icon.IsSwitchedOn = EqualityComparer<T>.Default.Equals(kind, type);
    public void Clear() => icon.IsSwitchedOn = false;

    /// <summary>All pictures of a place. They are named like the kinds.</summary>
    public static List<ResultDetail<T>> In(Node place) =>
        [.. place.Children.Where(child => Enum.IsDefined(typeof(T), child.Name))
            .Select(child => new ResultDetail<T>(child, Enum.Parse<T>(child.Name)))];
}

/// <summary>A place for one thing, with the pictures of all that may be there.</summary>
public sealed class ResultDetailList<T>(Node place) where T : struct, Enum
{
    private readonly List<ResultDetail<T>> _items = ResultDetail<T>.In(place);

    public void Setup(T kind) => _items.ForEach(item => item.Setup(kind));
    public void Clear() => _items.ForEach(item => item.Clear());
}

/// <summary>Places for an exact number of things, side by side. It stays empty when there are more, or fewer.</summary>
public sealed class ResultDetailGroup<T>(Node places) where T : struct, Enum
{
    private readonly List<ResultDetailList<T>> _lists = [.. places.Children.Select(place => new ResultDetailList<T>(place))];

    /// <summary>A line holds a layout for one thing, and another for two.</summary>
    public static List<ResultDetailGroup<T>> GroupsIn(Node line) =>
        [.. line.Children.Where(child => child.Name.StartsWith("For", StringComparison.Ordinal))
            .Select(layout => new ResultDetailGroup<T>(layout))];

    public void Setup(IReadOnlyList<T> kinds)
    {
        for (var i = 0; i < _lists.Count; i++)
        {
            if (kinds.Count == _lists.Count)
                _lists[i].Setup(kinds[i]);
            else
                _lists[i].Clear();
        }
    }

    public void Clear() => _lists.ForEach(list => list.Clear());
}
