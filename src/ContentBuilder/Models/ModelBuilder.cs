using Pelmora.Engine.Drawing;

namespace Pelmora.ContentBuilder.Models;

/// <summary>Turns the text of a toy into meshes.</summary>
public static class ModelBuilder
{
    /// <summary>
    /// The model under its name; a lighter one ending in "-SD" for slow machines; and, when the text wants it, a finer one
    /// ending in "-HD" for portraits. Throws <see cref="InvalidDataException"/> with one line for each fault.
    /// </summary>
    public static IReadOnlyList<Mesh> Build(string text, string name, string source, ClaySurroundings surroundings)
    {
        var model = ClayReader.Read(text, source, surroundings);
        var sculpture = new Sculpture(model, model.Detail);
        var meshes = new List<Mesh>
        {
            sculpture.MakeMesh(name, tolerance: 0.0012f, fineness: 1),
            sculpture.MakeMesh(name + "-SD", tolerance: 0.005f, fineness: 0.6f),
        };
        if (model.PortraitDetail > 0)
            meshes.Add(new Sculpture(model, model.PortraitDetail).MakeMesh(name + "-HD", tolerance: 0.0003f, fineness: 2));
        return meshes;
    }
}
