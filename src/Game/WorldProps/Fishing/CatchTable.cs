namespace Pelmora.WorldProps.Fishing;

/// <summary>
/// Chooses what bites. Each ordinary catch has one entry and each special one its share of all; entries hardly repeat until all
/// have come.
/// </summary>
public sealed class CatchTable
{
    private readonly int[] _catchStartIndices;
    private readonly bool[] _catchCatalog;

    /// <param name="catchChance">the share of each special catch; together less than 1</param>
    public CatchTable(int ordinaryCount, IReadOnlyList<float> catchChance)
    {
        _catchCatalog = new bool[(int)(ordinaryCount / (1 - catchChance.Sum()))];
        _catchStartIndices = new int[catchChance.Count];
        for (var (i, start) = (0, ordinaryCount); i < catchChance.Count; i++)
        {
            _catchStartIndices[i] = start;
            start += (int)(catchChance[i] * CatchIndexMax);
        }
    }

    public int CatchIndexMax => _catchCatalog.Length;

    /// <summary>The number of a catch: first come the ordinary ones, then the special ones.</summary>
    /// <param name="attempts">how often it draws at most to find something new; after that it may be an old one</param>
    public int Draw(Chance chance, int attempts)
    {
        var entry = 0;
        for (var i = 0; i < attempts && (i == 0 || _catchCatalog[entry]); i++)
            entry = chance.Range(0, CatchIndexMax);
        _catchCatalog[entry] = true;

        // What rounding has left over falls to the last special catch.
        var special = Array.FindLastIndex(_catchStartIndices, start => start <= entry);
        return special < 0 ? entry : _catchStartIndices[0] + special;
    }
}
