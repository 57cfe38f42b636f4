namespace Pelmora.Drawing.Effects;

/// <summary>
/// An effect of the magic wand that looks different from cell to cell of the page. A cell always shows the same, so a picture
/// that is opened again has not changed.
/// </summary>
public sealed class RandomizedEffect : BaseSpawnEffect
{
    /// <summary>The second effect stands on one of a few places: this many across, and as many up.</summary>
    private const int PlacesAcross = 5;

    private int _drawOrder;

    public IReadOnlyList<Template> EffectPrefabs { get; set; } = [];

    /// <summary>One of these comes on top.</summary>
    public IReadOnlyList<Template> SubEffectPrefabs { get; set; } = [];

    /// <summary>How far that one may stand from the middle, each way.</summary>
    public Vector2 SubEffectOffsetRange { get; set; }

    public override void Init(Vector3 position, int drawOrder) => _drawOrder = drawOrder;

    protected override void OnStart()
    {
        var place = Node.LocalPosition;
        var choice = Managers.Game.Surface?.EffectSurface is { } surface
            ? Math.Abs((long)Hash(surface.GetGridIndex(new(place.X, place.Y))))
            : Chance.Range(0, int.MaxValue);
        SpawnRandomEffect(choice, EffectPrefabs, default, _drawOrder);
        SpawnRandomEffect(choice, SubEffectPrefabs, SubEffectOffsetRange, _drawOrder + 1);
    }

    private void SpawnRandomEffect(long choice, IReadOnlyList<Template> prefabs, Vector2 range, int drawOrder)
    {
        if (prefabs.Count == 0)
            return;
        var effect = prefabs[(int)(choice % prefabs.Count)].Spawn(Node);
        var (row, column) = Math.DivRem((int)(choice % (PlacesAcross * PlacesAcross)), PlacesAcross);
        effect.Position += new Vector3((new Vector2(column, row) * 2 / PlacesAcross - Vector2.One) * range, 0);
        effect.Find<BaseSpawnEffect>()?.Init(Node.LocalPosition, drawOrder);
    }

    private static int Hash(int number)
    {
        const int Mixer = 73244475;
        unchecked
        {
            number = (number ^ number >> 16) * Mixer;
            number = (number ^ number >> 16) * Mixer;
            return number ^ number >> 16;
        }
    }
}
