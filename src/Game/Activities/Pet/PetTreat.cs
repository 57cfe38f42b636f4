namespace Pelmora.Activities.Pet;

/// <summary>Something that a pet can eat, in the flavour that was last sprayed on it.</summary>
public sealed class PetTreat : Component
{
    /// <summary>How long a treat flies from the dispenser. Until then it should not land in a mouth by chance.</summary>
    private const float InedibleSeconds = 1.5f;

    private float _lifespan;
    private IReadOnlyList<Model> _renderers = [];

    /// <summary>The id of its kind.</summary>
    public string TypeId { get; set; } = "";

    /// <summary>Empty until it is sprayed, which is no flavour that a pet asks for.</summary>
    public string FlavorId { get; set; } = "";

    /// <summary>What it wears once it has a flavour. Its own colours go into "_OwnColor" and "_LowColor".</summary>
    public required Material Glaze { get; set; }

    /// <summary>Whether it starts a bite by coming into a mouth.</summary>
    public bool IsEatable => _lifespan >= InedibleSeconds;
    public RigidBody? Body { get; private set; }

    public static void SetFlavorColorTexture(Material material, Color color, Texture? texture)
    {
        material.Set("_Color", color);
        material.Set("_FlavorTex", texture);
    }

    public void ApplyFlavor(PetTreatFlavorItem flavor)
    {
        FlavorId = flavor.Id;
        foreach (var renderer in _renderers)
        {
            if (renderer.Mesh is { } mesh)
                renderer.Materials = [.. mesh.Materials.Select(plain => Glazed(plain, Glaze))];
            foreach (var material in renderer.OwnMaterials())
                SetFlavorColorTexture(material, flavor.BaseColor, flavor.TreatTexture);
        }
    }

    protected override void OnCreated() => (_renderers, Body) = (Node.FindAll<Model>(), Find<RigidBody>());

    protected override void Update()
    {
        if (!IsEatable)
            _lifespan += Clock.DeltaSeconds;
    }

    private static Material Glazed(Material plain, Material glaze)
    {
        var glazed = glaze.Copy();
        glazed.Set("_OwnColor", plain.GetColor("_Color"));
        glazed.Set("_LowColor", plain.GetColor("_LowColor"));
        return glazed;
    }
}
