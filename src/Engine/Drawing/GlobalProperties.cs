using System.Numerics;

namespace Pelmora.Engine.Drawing;

/// <summary>The shader properties that all materials share.</summary>
internal sealed class GlobalProperties
{
    private readonly Dictionary<string, GlobalProperty> _properties = [];

    /// <summary>The shared value of that name, set or not.</summary>
    public GlobalProperty Find(string name)
    {
        if (!_properties.TryGetValue(name, out var property))
            _properties[name] = property = new();
        return property;
    }
}

internal sealed class GlobalProperty
{
    public bool IsSet { get; set; }
    public Vector4 Vector { get; set; }
    public Matrix4x4 Matrix { get; set; } = Matrix4x4.Identity;
    public Texture? Texture { get; set; }
}
