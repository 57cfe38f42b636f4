namespace Pelmora.Frame.Locations;

/// <summary>A location that the game can go to.</summary>
public sealed class NamesLocationAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        Assets.Current.Find<SceneContent>(name)?.Holds<LocationController>() == true ? null : $"no location '{name}'";
}
