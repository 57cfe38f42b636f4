namespace Pelmora.Presentation.Audio;

/// <summary>A sound of the game; in the scene of a location, one that is loaded there.</summary>
public sealed class NamesSoundAttribute : NamesAttribute
{
    /// <summary>The managers load these, or those of them that fit the season, wherever the child is.</summary>
    private static readonly string[] Everywhere = ["audio/general", "audio/menu", "audio/music", "audio/themes/"];

    public override string? FaultOf(string name, NameUse use)
    {
        string[] holders = [.. Managers.DataHub.GetData<AudioData>()!.Bundles.Where(bundle => bundle.Names.Contains(name))
            .Select(bundle => bundle.Id)];
        if (holders.Length == 0)
            return $"no sound '{name}'";
        var loaders = use.Scene?.Roots.SelectMany(root => root.FindAll<ILoadsSounds>(evenInactive: true)).ToArray() ?? [];
        var isLoaded = !loaders.Any(loader => loader is LocationController)
            || holders.Any(bundle => Everywhere.Any(start => bundle.StartsWith(start, StringComparison.Ordinal)))
            || holders.Intersect(loaders.SelectMany(loader => loader.SoundBundles)).Any();
        return isLoaded ? null : $"'{name}' is in {string.Join(" and ", holders)}, which {use.Scene!.Name} does not load";
    }
}

/// <summary>A track of the game's music.</summary>
public sealed class NamesMusicAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        name is nameof(MusicId.Unknown) or nameof(MusicId.None) ? null : new NamesSoundAttribute().FaultOf(name, use);
}

/// <summary>A bundle of sounds, such as "audio/pets".</summary>
public sealed class NamesSoundBundleAttribute : NamesAttribute
{
    /// <summary>The folders that are left out before the name, such as "audio/quests/".</summary>
    public string Above { get; set; } = "";

    public override string? FaultOf(string name, NameUse use) =>
        Managers.DataHub.GetData<AudioData>()!.Bundles.Exists(bundle => bundle.Id == Above + name)
            ? null
            : $"no bundle of sounds '{Above + name}'";
}
