namespace Pelmora.Frame;

/// <summary>Managers that come up side by side, after all those of the layers before.</summary>
public sealed record ManagerInitLayer
{
    public string LayerName { get; set; } = "";
    public IReadOnlyList<ManagerBase> Managers { get; set; } = [];
}
