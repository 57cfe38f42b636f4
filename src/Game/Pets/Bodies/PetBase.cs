namespace Pelmora.Pets.Bodies;

/// <summary>
/// The body of a pet, on the root of its template. It holds parts and clothes on its bones, and wears the pet's colour or the
/// drawing of the child. Its materials are copies, so that nothing of it shows on other pets.
/// </summary>
public sealed partial class PetBase : Component
{
    private static readonly string[] SocketBones =
    [
        "", "SKT_pelvis", "SKT_chest", "SKT_neck", "SKT_hats", "SKT_glasses", "SKT_foot_f_l", "SKT_foot_f_r", "SKT_foot_b_l",
        "SKT_foot_b_r", "SKT_elbow_f_l", "SKT_elbow_f_r", "SKT_knee_b_l", "SKT_knee_b_r", "SKT_shoulder_f_l", "SKT_shoulder_f_r",
        "SKT_hip_b_l", "SKT_hip_b_r", "SKT_topHead_R", "SKT_topHead_L",
    ];

    private readonly Dictionary<string, Node> _boneMap = [];
    private readonly MultiMap<PetPartType, Model> _partMeshMap = new();
    private readonly Dictionary<string, Material> _ownMaterials = [];
    private Texture? _skinTexture;

    /// <summary>The pet that is shown.</summary>
    public PetDefinition? PetDef { get; set; }

    /// <summary>All bones are below it; without one they are below the body itself.</summary>
    public Node? SkeletonRoot { get; set; }

    /// <summary>Takes up the models of parts and clothes.</summary>
    public Node? MeshParent { get; set; }

    public required Material HeadMatDefinition { get; set; }
    public required Material FaceMatDefinition { get; set; }
    public required Material BodyMatDefinition { get; set; }

    /// <summary>Hands, feet and tips look dipped in paint, in a colour that goes with that of the pet.</summary>
    public required Material TipMatDefinition { get; set; }

    private Node MeshRoot => MeshParent ?? Node;

    protected override void OnCreated()
    {
        foreach (var definition in new[] { HeadMatDefinition, FaceMatDefinition, BodyMatDefinition, TipMatDefinition })
            _ownMaterials[definition.Name] = definition.Copy();
        foreach (var bone in (SkeletonRoot ?? Node).SelfAndDescendants())
        {
            if (!_boneMap.TryAdd(bone.Name, bone))
                Log.Error($"Multiple bones/transforms of the same name: '{bone.Name}'!");
        }

        foreach (var model in Node.FindAll<Model>(evenInactive: true))
            Take(model, PetPartType.BASE);
    }

    public Node? FindBone(string name) => _boneMap.GetValueOrDefault(name);
    public Node? GetSocketTransform(PetSocket socket) => FindBone(SocketBones[(int)socket]);

    /// <summary>Moves the models of the part onto this body. What is left of the part can be destroyed.</summary>
    public void AddPart(PetPart part)
    {
        foreach (var model in part.MeshRenderers)
        {
            if (GetSocketTransform(part.TargetSocket) is not { } socket)
                continue;
            Hang(model.Node, socket);
            Take(model, part.PartType);
        }

        foreach (var model in part.SkinnedMeshRenderers)
        {
            Hang(model.Node, MeshRoot);
            // The bones that came with the part have no use any more.
            foreach (var bone in model.Node.Children.ToArray())
                bone.Destroy();
            // Bodies of another shape have parts of their own, or there would be gaps between the two.
            model.Mesh = Assets.Current.Find<Mesh>($"{model.Mesh!.Name}/{MeshRoot.Find<Model>()?.Mesh?.Name}") ?? model.Mesh;
            model.Bones = [.. model.Mesh.Bones.Select(bone => FindBone(bone.Name))];
            for (var i = 0; i < model.Bones.Count; i++)
            {
                if (model.Bones[i] == null)
                    Log.Error($"Couldn't find matching base bone for skinned PetPart! Bone: {model.Mesh.Bones[i].Name}");
            }

            Take(model, part.PartType);
        }
    }

    public void SetSkinTexture(Texture? skin)
    {
        _skinTexture = skin;
        skin?.Prepare();
        ApplySkinTexture();
    }

    /// <summary>Shows the drawing, or the colour of a pet without one.</summary>
    public void ApplySkinTexture()
    {
        var color = PetDef?.GetBaseColor() ?? Color.White;
        foreach (var material in new[] { GetMaterial(PetMaterialType.HEAD),
            GetMaterial(PetMaterialType.BODY) }.OfType<Material>())
        {
            if (_skinTexture != null)
                material.Set("_MainTex", _skinTexture);
            Dye(material, _skinTexture != null ? Color.White : color);
        }

        Dye(_ownMaterials[TipMatDefinition.Name], PetColors.TipFor(color));
    }

    public Material? GetMaterial(PetMaterialType type) => OwnCopyOf(type switch
    {
        PetMaterialType.HEAD or PetMaterialType.HEADTOP => HeadMatDefinition,
        PetMaterialType.FACE => FaceMatDefinition,
        PetMaterialType.BODY or PetMaterialType.TAIL => BodyMatDefinition,
        _ => null,
    });

    public Material? GetMaterial(PetPartType type) => OwnCopyOf(type switch
    {
        PetPartType.HEAD => HeadMatDefinition,
        PetPartType.SIDE_HEAD => FaceMatDefinition,
        PetPartType.BODY or PetPartType.TAIL => BodyMatDefinition,
        _ => null,
    });

    public void SetMaterialBaseTexture(PetMaterialType type, Texture? texture) => GetMaterial(type)?.Set("_MainTex", texture);
    public void SetMaterialBaseColor(PetMaterialType type, Color color) => GetMaterial(type)?.Set("_Color", color);
    public void SetMaterialOverlayFade(PetMaterialType type, float fade) => GetMaterial(type)?.Set("_OverlayFade", fade);

    /// <summary>Lays a picture over the parts of one type; none takes it off.</summary>
    public void SetMaterialOverlayTexture(PetPartType type, Texture? texture)
    {
        if (GetMaterial(type) is not { } source)
            return;
        foreach (var model in _partMeshMap[type])
        {
            var material = texture == null ? source : source.Copy();
            if (texture != null)
                LayOver(material, texture);
            Replace(model, material);
        }
    }

    /// <summary>Lays a picture over all that a material covers, but for the parts that are left out; none takes it off.</summary>
    public void SetMaterialOverlayTexture(PetMaterialType type, Texture? texture, IReadOnlyList<PetPartType>? without = null)
    {
        if (GetMaterial(type) is not { } source)
            return;
        foreach (var partType in _partMeshMap.Keys.ToArray())
        {
            var isLeftOut = texture != null && without?.Contains(partType) == true;
            foreach (var model in _partMeshMap[partType])
            {
                if (isLeftOut || texture == null)
                    Replace(model, isLeftOut ? source.Copy() : source);
            }
        }

        LayOver(source, texture);
    }

    private Material? OwnCopyOf(Material? definition) =>
        definition == null ? null : _ownMaterials.GetValueOrDefault(definition.Name);

    private void Take(Model model, PetPartType type)
    {
        model.Materials = [.. model.Materials.Select(material => _ownMaterials.GetValueOrDefault(material.Name, material))];
        _partMeshMap.Add(type, model);
    }

    private static void Hang(Node thing, Node on)
    {
        thing.SetParent(on, keepWorldPlace: false);
        thing.LocalPosition = Vector3.Zero;
    }

    /// <summary>Puts a material into the slot of its name.</summary>
    private static void Replace(Model model, Material material) =>
        model.Materials = [.. model.Materials.Select(old => old.Name == material.Name ? material : old)];

    private static void LayOver(Material material, Texture? texture)
    {
        material.Set("_OverlayTex", texture);
        material.Set("_OverlayFade", 0f);
    }

    /// <summary>The lower shade follows from the colour.</summary>
    private static void Dye(Material material, Color color)
    {
        material.Set("_Color", color);
        material.Set("_LowColor", Color.Clear);
    }
}
