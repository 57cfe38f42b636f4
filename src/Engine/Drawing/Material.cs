using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>How a surface looks: a shader and its named properties, such as "_Color" and "_MainTex".</summary>
public sealed class Material : IAsset<Material>
{
    public Material(string shader) => throw new NotImplementedException();

    public static string Kind => "material";

    /// <summary>Copies keep the name; some callers find their slot by it.</summary>
    public string Name { get; set; } = "";

    public static Material Read(AssetFile file) => throw new NotImplementedException();

    public Material Copy() => throw new NotImplementedException();

    public bool Has(string property) => throw new NotImplementedException();
    public float GetFloat(string property) => throw new NotImplementedException();
    public Color GetColor(string property) => throw new NotImplementedException();
    public Vector4 GetVector(string property) => throw new NotImplementedException();
    public Texture? GetTexture(string property) => throw new NotImplementedException();
    public Vector2 GetOffset(string texture) => throw new NotImplementedException();
    public Vector2 GetTiling(string texture) => throw new NotImplementedException();

    public void Set(string property, float value) => throw new NotImplementedException();
    public void Set(string property, Color value) => throw new NotImplementedException();
    public void Set(string property, Vector4 value) => throw new NotImplementedException();
    public void Set(string property, Texture? value) => throw new NotImplementedException();
    public void SetOffset(string texture, Vector2 value) => throw new NotImplementedException();
    public void SetTiling(string texture, Vector2 value) => throw new NotImplementedException();

    /// <summary>For properties that all materials share, such as the size of the drawing surface.</summary>
    public static void SetGlobal(string property, Vector4 value) => throw new NotImplementedException();
    public static void SetGlobal(string property, Matrix4x4 value) => throw new NotImplementedException();
    public static void SetGlobal(string property, Texture? value) => throw new NotImplementedException();
}
