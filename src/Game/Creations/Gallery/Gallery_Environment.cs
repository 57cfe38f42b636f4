namespace Pelmora.Creations.Gallery;

/// <summary>The room of the museum, in which a finger walks and pets stroll. Nothing in it can be carried.</summary>
public sealed class Gallery_Environment : EnvironmentMap
{
    protected override void Update() { }
}
