/*
 * Holds the id of a program on the card, finds the places of its uniforms once, and sends values
 * to them. The constructor turns the shader's properties into slots, and Apply walks these slots
 * to pass on what a material holds. Uniforms go to whichever program is in use, so Use comes
 * before Apply and before the Set methods. A program keeps its uniforms while others are in use,
 * so a slot remembers the last vector sent and spares the card the same one again.
 */
using System.Numerics;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>A compiled shader on the card.</summary>
internal sealed unsafe class ShaderProgram : IDisposable
{
    /// <summary>
    /// The constructor counts the units of property textures up from 0, so this one and the soft
    /// mask's stand at the far end. A shader that uses more than 14 textures of its own would run
    /// into them.
    /// </summary>
    public const int ShadowUnit = 15;
    private const int SoftMaskUnit = 14;

    private readonly uint _id;
    private readonly Slot[] _slots;
    private readonly int _places;
    private readonly int _color;
    private readonly int _cutoff;
    private readonly int _softMaskPlace;
    private readonly int _softMaskArea;

    public ShaderProgram(GraphicsDevice device, uint id, Shader shader)
    {
        (Device, _id) = (device, id);
        var gl = device.Gl;
        // Uniform1 writes to the program in use, so this must come before the units are set below.
        gl.UseProgram(id);
        gl.UniformBlockBinding(id, gl.GetUniformBlockIndex(id, "Scene"), 0);
        var slots = new List<Slot>();
        var units = 0;
        for (var i = 0; i < shader.Properties.Count; i++)
        {
            // Negative when the compiled program does not use the property, which then takes no
            // unit: of three textures whose second is unused, the first gets unit 0 and the third
            // unit 1.
            var place = gl.GetUniformLocation(id, shader.Properties[i].Name);
            if (place < 0)
                continue;
            var unit = shader.Properties[i].IsTexture ? units++ : -1;
            if (unit >= 0)
                gl.Uniform1(place, unit);
            slots.Add(new(i, place, unit, shader.Properties[i].Type));
        }

        _slots = [.. slots];
        gl.Uniform1(gl.GetUniformLocation(id, "sceneShadows"), ShadowUnit);
        _places = gl.GetUniformLocation(id, "meshPlaces");
        _color = gl.GetUniformLocation(id, "meshColor");
        _cutoff = gl.GetUniformLocation(id, "maskCutoff");
        gl.Uniform1(gl.GetUniformLocation(id, "softMask"), SoftMaskUnit);
        _softMaskPlace = gl.GetUniformLocation(id, "softMaskPlace");
        _softMaskArea = gl.GetUniformLocation(id, "softMaskArea");
    }

    ~ShaderProgram() => Dispose();

    public GraphicsDevice Device { get; }
    public bool IsGone { get; private set; }

    /// <summary>Written by the painter, which forgets programs that have not been used for long.</summary>
    public int UsedAt { get; set; }

    public void Dispose()
    {
        // The finalizer comes here too, on a thread of its own, so the id is handed to the device
        // and no call to the card is made here.
        GC.SuppressFinalize(this);
        IsGone = true;
        Device.Release(new(CardResourceKind.Program, _id));
    }

    public void Use() => Device.Gl.UseProgram(_id);

    /// <summary>Gives the surface its colours and pictures; the program must be in use.</summary>
    /// <param name="isMeasured">The main texture knows how large it is shown.</param>
    public void Apply(Material material, Texture? mainTexture, bool isMeasured = false)
    {
        var gl = Device.Gl;
        for (var i = 0; i < _slots.Length; i++)
        {
            // Taken by reference, as IsSet and Last are written below; a copy would lose them.
            ref var slot = ref _slots[i];
            if (slot.Unit >= 0)
            {
                // The caller's main texture goes before the material's, but only for the first
                // property of the shader.
                var texture = slot.Property == 0 && mainTexture != null ? mainTexture : material.TextureAt(slot.Property);
                (texture ?? Texture.White).Bind(Device, slot.Unit, isMeasured && slot.Property == 0);
                continue;
            }

            if (slot.Type == "mat4")
            {
                // Matrices are not compared with the last one, but sent each time.
                var matrix = material.MatrixAt(slot.Property);
                gl.UniformMatrix4(slot.Place, 1, false, (float*)&matrix);
                continue;
            }

            var value = material.VectorAt(slot.Property);
            if (slot.IsSet && slot.Last == value)
                continue;
            (slot.IsSet, slot.Last) = (true, value);
            switch (slot.Type)
            {
                case "float":
                    gl.Uniform1(slot.Place, value.X);
                    break;
                case "int":
                    gl.Uniform1(slot.Place, (int)value.X);
                    break;
                case "vec2":
                    gl.Uniform2(slot.Place, value.X, value.Y);
                    break;
                case "vec3":
                    gl.Uniform3(slot.Place, value.X, value.Y, value.Z);
                    break;
                default:
                    gl.Uniform4(slot.Place, value.X, value.Y, value.Z, value.W);
                    break;
            }
        }
    }

    public void SetSoftMask(SoftMask mask)
    {
        mask.Texture.Bind(Device, SoftMaskUnit);
        var place = mask.Place;
        Device.Gl.UniformMatrix4(_softMaskPlace, 1, false, (float*)&place);
        Device.Gl.Uniform4(_softMaskArea, mask.Area.X, mask.Area.Y, mask.Area.Z, mask.Area.W);
    }

    /// <summary>Where a mesh stands, or how its bones do.</summary>
    public void SetPlaces(ReadOnlySpan<Matrix4x4> places)
    {
        Span<Vector4> rows = stackalloc Vector4[Painter.MostBones * 3];
        for (var i = 0; i < places.Length; i++)
        {
            ref readonly var place = ref places[i];
            // A row holds what makes one coordinate: its dot product with (x, y, z, 1). A move by
            // 5 along x gives (1, 0, 0, 5) here. The fourth column is left out, which loses
            // nothing as long as it is 0, 0, 0, 1.
            rows[i * 3] = new(place.M11, place.M21, place.M31, place.M41);
            rows[i * 3 + 1] = new(place.M12, place.M22, place.M32, place.M42);
            rows[i * 3 + 2] = new(place.M13, place.M23, place.M33, place.M43);
        }

        fixed (Vector4* start = rows)
            Device.Gl.Uniform4(_places, (uint)places.Length * 3, (float*)start);
    }

    public void SetColor(Color color) => Device.Gl.Uniform4(_color, color.R, color.G, color.B, color.A);

    public void SetMaskCutoff(float cutoff) => Device.Gl.Uniform1(_cutoff, cutoff);

    private record struct Slot(int Property, int Place, int Unit, string Type)
    {
        /// <summary>
        /// Without this, a first value of zero would equal the untouched Last and not be sent.
        /// </summary>
        public bool IsSet;
        public Vector4 Last;
    }
}
