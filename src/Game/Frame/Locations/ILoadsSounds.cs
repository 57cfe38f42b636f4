namespace Pelmora.Frame.Locations;

/// <summary>A component that keeps bundles of sounds loaded for its scene.</summary>
public interface ILoadsSounds
{
    IReadOnlyList<string> SoundBundles { get; }
}
