namespace Pelmora.WorldProps.Seasons;

/// <summary>A bed whose vegetables are pulled one after the other, round and round.</summary>
public sealed class VegetablePatch : Component
{
    private int _current;

    public IReadOnlyList<Vegetable> Vegetables { get; set; } = [];

    /// <summary>Pulls the next one that is ready, if there is any.</summary>
    public void Pick()
    {
        for (var looked = 0; looked < Vegetables.Count; looked++)
        {
            _current = (_current + 1) % Vegetables.Count;
            if (!Vegetables[_current].IsReady)
                continue;
            Vegetables[_current].Pull();
            return;
        }
    }

    protected override void OnStart() => _current = Chance.Range(0, Vegetables.Count);
}
