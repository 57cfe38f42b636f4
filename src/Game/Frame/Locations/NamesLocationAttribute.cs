namespace Pelmora.Frame.Locations;

/// <summary>A location that the game can go to.</summary>
public sealed class NamesLocationAttribute : NamesAttribute
{
    public static bool Exists(string name) => Assets.Current.Find<SceneContent>(name)?.Holds<LocationController>() == true;

    public override string? FaultOf(string name, NameUse use) => Exists(name) ? null : $"no location '{name}'";
}
