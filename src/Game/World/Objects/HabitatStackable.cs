namespace Pelmora.World.Objects;

/// <summary>
/// Lets a thing be piled on others of its kind. It sits on the node of its volume; the piles are kept by the map.
/// </summary>
public sealed class HabitatStackable : Component
{
    /// <summary>Only things with the same one go on each other.</summary>
    public string StackTag { get; set; } = "";

    /// <summary>On the layer "EnvStack", from the thing's foot to where the next one stands.</summary>
    public required BoxCollider StackCollider { get; set; }
    public required EnvObject Obj { get; set; }

    /// <summary>A pile that is begun on it gets this name.</summary>
    public string StackId { get; private set; } = "";

    /// <summary>The pile that it is in, unless the map has no such pile any more.</summary>
    public string ActiveStack { get; private set; } = "";

    /// <summary>The bottom of the pile that it was carried to.</summary>
    public HabitatStackable? Target { get; private set; }

    /// <summary>What is linked above and below it.</summary>
    public HabitatStackable? Hat { get; private set; }
    public HabitatStackable? Boot { get; private set; }
    public HabitatStackable TopOfStack => Hat?.TopOfStack ?? this;
    public HabitatStackable BotOfStack => Boot?.BotOfStack ?? this;
    public bool IsTop => Hat == null;

    /// <summary>At rest, however it is squashed just now.</summary>
    public float Height => StackCollider.Size.Y * StackCollider.Node.WorldScale.Y / Obj.MoveTarget.LocalScale.Y * Obj.RestScale.Y;

    /// <summary>The middle of the top of its volume.</summary>
    public Vector3 StackPosition => StackCollider.Node.ToWorld(StackCollider.Center + Vector3.UnitY * StackCollider.Size.Y / 2);

    public void Initialize() => StackId = Obj.GetStackID(StackTag);
    public void AssignToStack(string stackId) => ActiveStack = stackId;
    public void SetTarget(HabitatStackable? target) => Target = target;

    public void RemoveFromStack()
    {
        Log.Message($"[TEST] Removing {Obj.Node.Name} from stack: {ActiveStack}");
        ActiveStack = "";
        Obj.ShadowManager?.FadeShadow(fadeIn: true, 0.25f, resetSize: false);
    }

    /// <summary>Links another piece above it.</summary>
    public void StackOn(HabitatStackable hat)
    {
        if (hat == this)
            Log.Warning($"Stacking {hat.Node.Name} on top of {Node.Name}");
        else
            (Hat, hat.Boot) = (hat, this);
    }

    /// <summary>Unlinks it and all above it.</summary>
    public void DisruptStack()
    {
        var hat = Hat;
        Boot?.Hat = null;
        (Hat, Boot) = (null, null);
        hat?.DisruptStack();
    }

    /// <summary>Where one more would stand on the linked pieces.</summary>
    public Vector3 GetTopOfStackTarget()
    {
        var top = TopOfStack.Obj.MoveTarget.Position;
        return PhysicsWorld.Current.Ray(top + Vector3.UnitY * 3, -Vector3.UnitY, 40, MapLayers.Stacks)?.Point
            ?? top + Vector3.UnitY * TopOfStack.Height;
    }
}
