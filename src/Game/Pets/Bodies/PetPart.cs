namespace Pelmora.Pets.Bodies;

/// <summary>
/// On the template of something that grows on pets. Its models stand in nodes below: those with bones are moved by the bones of
/// the pet, the others hang on a socket.
/// </summary>
public sealed class PetPart : Component
{
    public PetPartType PartType { get; set; }
    public PetSocket TargetSocket { get; set; }
    public IReadOnlyList<Model> MeshRenderers { get; private set; } = [];
    public IReadOnlyList<Model> SkinnedMeshRenderers { get; private set; } = [];

    protected override void OnCreated()
    {
        var models = Node.FindAll<Model>(evenInactive: true).ToLookup(model => model.Mesh is { Bones.Count: > 0 });
        (MeshRenderers, SkinnedMeshRenderers) = ([.. models[false]], [.. models[true]]);
    }
}
