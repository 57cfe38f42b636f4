namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>The jungle, where the child's newest pictures hang.</summary>
public sealed class HabitatJungle_Environment : FramedHabitat
{
    public override IEnumerator<Step> Initialize()
    {
        LoadArtwork();
        return base.Initialize();
    }
}
