namespace Pelmora.World.Characters;

/// <summary>Which bone turns which painted eye, and how far.</summary>
public sealed class EyeMovementInfo
{
    /// <summary>Bones move in units, the ranges are written in hundredths.</summary>
    private const float c_conversionFactor = 100;

    public string Name { get; set; } = "";

    /// <summary>The beginning of the material's name.</summary>
    public string MatName { get; set; } = "";

    /// <summary>The node whose model wears it; empty for any.</summary>
    public string MatParentName { get; set; } = "";
    public int MatIndex { get; set; }
    public string BoneName { get; set; } = "";

    /// <summary>From the least and greatest value of the bone to those of the material.</summary>
    public Vector4 PosXRangeMap { get; set; }
    public Vector4 PosYRangeMap { get; set; }
    public Vector4 RotZRangeMap { get; set; }
    public bool DoPos { get; set; }
    public bool DoRot { get; set; }

    internal Material? Mat { get; set; }
    internal Node? Bone { get; set; }

    internal void Update()
    {
        if (Mat == null || !Bone.Exists())
            return;
        if (DoPos)
        {
            var place = Bone.LocalPosition * c_conversionFactor;
            Mat.SetOffset("_MainTex", new(Map(place.X, PosXRangeMap), Map(place.Y, PosYRangeMap)));
        }

        if (DoRot)
            Mat.Set("_TexRotation", Map(Angles.Difference(0, Bone.LocalAngles.Z), RotZRangeMap));
    }

    private static float Map(float value, Vector4 range) => MathUtils.RemapValue(value, range.X, range.Y, range.Z, range.W);
}

/// <summary>Lets painted eyes follow the eye bones that the animation moves.</summary>
public sealed class EyeMovement : Component
{
    public List<EyeMovementInfo> EyeMovementInfos { get; set; } = [];

    protected override void OnStart()
    {
        foreach (var drawable in Node.FindAll<Drawable>())
        {
            var materials = drawable.OwnMaterials();
            foreach (var info in EyeMovementInfos)
            {
                if (info.MatParentName.Length > 0 && drawable.Node.Name != info.MatParentName || info.MatIndex >= materials.Count
                    || !materials[info.MatIndex].Name.StartsWith(info.MatName, StringComparison.Ordinal))
                    continue;
                if (info.Mat != null)
                    Log.Error(
                        $"EyeMovement: Multiple materials with the same target name '{info.MatName}' found!  EyeInfo: '{info.Name}'");
                info.Mat = materials[info.MatIndex];
                info.Mat.Name += $" {info.Name}";
            }
        }

        foreach (var node in Node.SelfAndDescendants().Where(node => node.IsActive))
        {
            foreach (var info in EyeMovementInfos.Where(info => info.BoneName == node.Name))
            {
                if (info.Bone != null)
                    Log.Error(
                        $"EyeMovement: Multiple bones with the same target name '{info.BoneName}' found!  EyeInfo: '{info.Name}'");
                info.Bone = node;
            }
        }
    }

    protected override void LateUpdate()
    {
        foreach (var info in EyeMovementInfos)
            info.Update();
    }
}
