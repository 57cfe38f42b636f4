namespace Pelmora.Activities.Lab.Crafting;

/// <summary>
/// Gives all models below it a surface that takes paint and drawings. A colour of a model that is called "pale" gets the coat
/// whose name ends in "-pale"; colours without a coat stay as they were modelled.
/// </summary>
public sealed class CraftCoat : Component
{
    public IReadOnlyList<Material> Coats { get; set; } = [];

    protected override void OnCreated()
    {
        foreach (var model in Node.FindAll<Model>(evenInactive: true))
        {
            if (model.Mesh is { } mesh)
                model.Materials = [.. mesh.Parts.Select((part, slot) => CoatFor(part) ?? mesh.Materials[slot])];
        }
    }

    private Material? CoatFor(SubMesh part) =>
        Coats.FirstOrDefault(coat => coat.Name.EndsWith('-' + part.Slot, StringComparison.Ordinal));
}
