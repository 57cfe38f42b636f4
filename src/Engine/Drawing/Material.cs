using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>How a surface looks: a shader and its named properties, such as "_Color" and "_MainTex".</summary>
public sealed class Material : IAsset<Material>
{
    private readonly Shader _shader;
    private IReadOnlyList<ShaderProperty> _properties;
    private Value[] _values;

    public Material(string shader)
        : this(ShaderLibrary.Current.Find(shader))
    {
    }

    private Material(Shader shader)
    {
        _shader = shader;
        _properties = shader.Properties;
        _values = new Value[_properties.Count];
    }

    public static string Kind => "material";
    public static Material Placeholder => new("Toy") { Name = "Placeholder" };

    /// <summary>Shows pictures and plain colours as they are. Everybody shares it, so it is not to be changed.</summary>
    public static Material Flat => CommonLooks.Current.Flat;

    /// <summary>Copies keep the name; some callers find their slot by it.</summary>
    public string Name { get; set; } = "";

    internal Shader Shader => _shader;

    /// <summary>
    /// Written as <c>&lt;Material shader="Toy" _Color="FF8FB0" _FadeAmount="0.5" _MainTex="Stripes" /&gt;</c>; the scale and
    /// offset of a texture are four numbers in a property of its name with "Place" at the end.
    /// </summary>
    public static Material Read(AssetFile file)
    {
        var settings = file.ReadXml();
        var shader = settings.Attribute("shader")?.Value ?? "Flat";
        if (ShaderLibrary.Current.TryFind(shader) is not { } found)
        {
            ContentFault.Report(file.Source, settings, $"{file.Name}.shader", $"no shader '{shader}', showing plain colours");
            return new("Flat") { Name = file.Name };
        }

        var material = new Material(found) { Name = file.Name };
        foreach (var setting in settings.Attributes().Where(setting => setting.Name.LocalName != "shader"))
        {
            try
            {
                material.Read(setting.Name.LocalName, setting.Value);
            }
            catch (FormatException fault)
            {
                ContentFault.Report(file.Source, setting, $"{file.Name}.{setting.Name.LocalName}", fault.Message);
            }
        }

        return material;
    }

    public Material Copy() => new(_shader) { Name = Name, _values = [.. Values] };

    public bool Has(string property) => _shader.IndexOf(property) >= 0;
    public float GetFloat(string property) => GetVector(property).X;
    public Color GetColor(string property) => GetVector(property) is var v ? new(v.X, v.Y, v.Z, v.W) : default;
    public Vector4 GetVector(string property) => _shader.IndexOf(property) is >= 0 and var index ? VectorAt(index) : default;
    public Texture? GetTexture(string property) => _shader.IndexOf(property) is >= 0 and var index ? TextureAt(index) : null;
    public Vector2 GetOffset(string texture) => GetVector(PlaceOf(texture)) is var place ? new(place.Z, place.W) : default;
    public Vector2 GetTiling(string texture) => GetVector(PlaceOf(texture)) is var place ? new(place.X, place.Y) : default;

    public void Set(string property, float value) => Set(property, new Vector4(value));
    public void Set(string property, Color value) => Set(property, value.ToVector());
    public void Set(string property, Vector4 value)
    {
        if (Find(property) is >= 0 and var index)
            Values[index] = new(true, value, null);
    }

    public void Set(string property, Texture? value)
    {
        if (Find(property) is >= 0 and var index)
            Values[index] = new(value != null, default, value);
    }

    public void SetOffset(string texture, Vector2 value)
    {
        var tiling = GetTiling(texture);
        Set(PlaceOf(texture), new Vector4(tiling.X, tiling.Y, value.X, value.Y));
    }

    public void SetTiling(string texture, Vector2 value)
    {
        var offset = GetOffset(texture);
        Set(PlaceOf(texture), new Vector4(value.X, value.Y, offset.X, offset.Y));
    }

    /// <summary>For properties that all materials share, such as the size of the drawing surface.</summary>
    public static void SetGlobal(string property, Vector4 value)
    {
        var global = App.Current.Get<GlobalProperties>().Find(property);
        (global.Vector, global.IsSet) = (value, true);
    }

    public static void SetGlobal(string property, Matrix4x4 value)
    {
        var global = App.Current.Get<GlobalProperties>().Find(property);
        (global.Matrix, global.IsSet) = (value, true);
    }

    public static void SetGlobal(string property, Texture? value)
    {
        var global = App.Current.Get<GlobalProperties>().Find(property);
        (global.Texture, global.IsSet) = (value, value != null);
    }

    internal Vector4 VectorAt(int index)
    {
        var property = _shader.Properties[index];
        var value = Values[index];
        return value.IsSet ? value.Vector : property.Global.IsSet ? property.Global.Vector : property.Default;
    }

    internal Matrix4x4 MatrixAt(int index) => _shader.Properties[index].Global.Matrix;
    /// <summary>The variant of the shader for the textures that it has.</summary>
    internal ShaderVariant Variant
    {
        get
        {
            var variant = ShaderVariant.Flat;
            for (var i = 0; i < _properties.Count; i++)
                variant |= _properties[i].Flag != 0 && TextureAt(i) != null ? _properties[i].Flag : 0;
            return variant;
        }
    }

    /// <summary>
    /// Whether the card has nothing yet of one of its pictures, which is being unpacked; that begins now at the latest.
    /// </summary>
    /// <param name="main">shown in place of the first</param>
    internal bool Awaits(Texture? main)
    {
        var awaits = false;
        for (var i = 0; i < _shader.Properties.Count; i++)
            awaits |= ((i == 0 ? main : null) ?? TextureAt(i)) is { IsOnCard: false } picture && picture.BeginsToCome();
        return awaits;
    }

    internal Texture? TextureAt(int index) => Values[index].Texture ?? _shader.Properties[index].Global.Texture;

    /// <summary>The main texture may slide in every frame, as eyes do; its name is not put together anew each time.</summary>
    private static string PlaceOf(string texture) => texture == "_MainTex" ? "_MainTexPlace" : texture + "Place";

    private Value[] Values
    {
        get
        {
            if (_properties != _shader.Properties)
                FollowShader();
            return _values;
        }
    }

    /// <summary>A shader that was changed while the game runs may have other properties.</summary>
    private void FollowShader()
    {
        var (oldProperties, oldValues) = (_properties, _values);
        _properties = _shader.Properties;
        _values = new Value[_properties.Count];
        for (var i = 0; i < oldValues.Length; i++)
        {
            if (_shader.IndexOf(oldProperties[i].Name) is >= 0 and var index)
                _values[index] = oldValues[i];
        }
    }

    private int Find(string property)
    {
        var index = _shader.IndexOf(property);
        if (index < 0)
            ShaderLibrary.Current.WarnOnce($"Shader '{_shader.Name}' has no property '{property}'.");
        return index;
    }

    private void Read(string property, string text)
    {
        var index = _shader.IndexOf(property);
        if (index < 0)
            throw new FormatException($"shader '{_shader.Name}' has no such property");

        if (_shader.Properties[index].IsTexture)
        {
            var texture = Assets.Current.Find<Texture>(text);
            Set(property, texture ?? Texture.Placeholder);
            if (texture == null)
                throw new MissingAssetException(typeof(Texture), text);
        }
        else if (_shader.Properties[index].Type == "vec4" && Color.TryParse(text, out var color))
        {
            Set(property, color);
        }
        else
        {
            Set(property, ReadVector(text));
        }
    }

    private static Vector4 ReadVector(string text)
    {
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ContentValues.Number).ToArray();
        return numbers is [var single] ? new(single) : new(numbers.Concat(new float[4]).Take(4).ToArray());
    }

    private readonly record struct Value(bool IsSet, Vector4 Vector, Texture? Texture);
}
