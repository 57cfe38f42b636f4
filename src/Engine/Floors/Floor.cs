using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Floors;

/// <summary>
/// Ground to walk on: a flat outline that may be tilted with its node. Floors that meet at about the same height are one way.
/// </summary>
public sealed class Floor : Component
{
    /// <summary>Corners in the node's x and z.</summary>
    public IReadOnlyList<Vector2> Outline { get; set; } =
    [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0.5f, 0.5f), new(-0.5f, 0.5f)];

    /// <summary>0 to 31. Walkers may keep to certain areas.</summary>
    public int Area
    {
        get;
        set => field = value is >= 0 and < 32 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "0 to 31");
    }

    /// <summary>Takes up a new place, size or outline; until then everybody walks on the old one.</summary>
    public void Rebuild() => FloorMap.Current.Rebuild();

    protected internal override void OnEnabled() => FloorMap.Current.Add(this);
    protected internal override void OnDisabled() => FloorMap.Current.Remove(this);
}
