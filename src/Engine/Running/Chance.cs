namespace Pelmora.Engine.Running;

/// <summary>All chance in the game comes from here, so that a seed repeats a whole play.</summary>
public sealed class Chance
{
    private Random _random;

    public Chance() => _random = App.Current.Settings.Seed is { } seed ? new Random(seed) : new Random();

    /// <summary>For what is to come out the same each time, and for rules that are tried without a game.</summary>
    public Chance(int seed) => _random = new Random(seed);

    /// <summary>0 up to, but not including, 1.</summary>
    public float Value => _random.NextSingle();

    public void Seed(int seed) => _random = new Random(seed);

    /// <summary>A whole number; the upper end is never reached. An empty range gives its lower end.</summary>
    public int Range(int from, int below) => below <= from ? from : _random.Next(from, below);

    /// <summary>Both ends can be reached.</summary>
    public float Range(float from, float to) => from + (to - from) * (float)(_random.Next() / (double)(int.MaxValue - 1));

    public T Pick<T>(IReadOnlyList<T> from) => from[Range(0, from.Count)];

    public void Shuffle<T>(IList<T> items)
    {
        for (var i = items.Count - 1; i > 0; i--)
        {
            var other = Range(0, i + 1);
            (items[i], items[other]) = (items[other], items[i]);
        }
    }
}
