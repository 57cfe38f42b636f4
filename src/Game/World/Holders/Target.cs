namespace Pelmora.World.Holders;

/// <summary>
/// The base of hoops and goals, which take over what is let go of inside their collider on the layer "EnvTarget".
/// </summary>
public class Target : Component
{
    /// <summary>Where it carries things.</summary>
    public Node? Destination { get; set; }

    /// <summary>True when it has taken the thing; then it is also up to it to switch the thing's colliders on again.</summary>
    public virtual bool AnimateObject(EnvObject droppedObject) => false;
}
