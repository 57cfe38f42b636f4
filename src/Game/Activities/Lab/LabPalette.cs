namespace Pelmora.Activities.Lab;

/// <summary>The colours of a game of the lab, in the order of its list.</summary>
public sealed class LabPalette
{
    private readonly List<Color> _colors = [];
    private readonly List<int> _indexes = [];

    /// <param name="pick">the list of the game</param>
    public LabPalette(ColorsData data, Func<ColorsData, List<string>> pick)
    {
        foreach (var entry in pick(data))
        {
            if (int.TryParse(entry, out var index) && Color.TryParse(data.Colors.ElementAtOrDefault(index)?.Color, out var color))
            {
                _colors.Add(color);
                _indexes.Add(index);
            }
            else
            {
                Log.Error($"{nameof(ColorsData)}: '{entry}' is no colour for the lab, playing without it");
            }
        }

        if (_colors.Count > 0)
            return;
        Log.Error($"{nameof(ColorsData)}: the lab has no colours, playing with white");
        _colors.Add(Color.White);
        _indexes.Add(0);
    }

    public IReadOnlyList<Color> Colors => _colors;

    /// <summary>Where each of the colours stands among all colours of the game.</summary>
    public IReadOnlyList<int> Indexes => _indexes;

    /// <summary>The place of any colour of the palette but those that are taken. When all are, any will do.</summary>
    public int Draw(Chance chance, Func<int, bool> isTaken)
    {
        var free = Enumerable.Range(0, _colors.Count).Where(place => !isTaken(place)).ToList();
        return free.Count > 0 ? chance.Pick(free) : chance.Range(0, _colors.Count);
    }
}
