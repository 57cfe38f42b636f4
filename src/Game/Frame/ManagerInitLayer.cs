namespace Pelmora.Frame;

/// <summary>Managers that come up side by side, after all those of the layers before.</summary>
public sealed record ManagerInitLayer
{
    public string LayerName { get; set; } = "";

    /// <summary>The managers of the director's own file. Those of the areas name their layers themselves.</summary>
    public IReadOnlyList<ManagerBase> Managers { get; set; } = [];
}

/// <summary>A layer of the director in the same scene.</summary>
public sealed class NamesManagerLayerAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        use.Scene?.Roots.SelectMany(root => root.FindAll<ManagerDirector>(evenInactive: true)).FirstOrDefault() is { } director
        && !director.ManagerPreInitLayers.Concat(director.ManagerInitLayers).Concat(director.ManagerSetupLayers)
            .Any(layer => layer.LayerName == name)
            ? $"no layer '{name}'"
            : null;
}
