namespace Pelmora.Navigation.Studio;

/// <summary>
/// Completes a pet that stands in a scene and is none of the child's, so that no pet list says what it is made of.
/// </summary>
public sealed class ResidentPet : Component
{
    public required IReadOnlyList<Template> Parts { get; set; }

    /// <summary>The name of its colours.</summary>
    public string Look { get; set; } = "";

    protected override void OnStart()
    {
        var body = Node.Get<PetBase>();
        foreach (var template in Parts)
        {
            var part = template.Spawn(Node);
            body.AddPart(part.Get<PetPart>());
            part.Destroy();
        }

        foreach (var model in Node.FindAll<Model>())
            model.Node.FindOrAdd<Look>().Name = Look;
    }
}
