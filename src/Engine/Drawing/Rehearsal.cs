using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Draws the models of a scene where nobody sees it. The first drawing of a surface reads its mesh, fills the card and compiles
/// shaders, which is too much for one frame when a whole street comes into view.
/// </summary>
internal static class Rehearsal
{
    private static readonly float[] FarAndNearPixelsPerUnit = [40, 160];

    /// <summary>
    /// One job for each surface that is unlike those before; none as long as the next one's picture is being unpacked.
    /// </summary>
    public static IEnumerable<Action?> Of(Scene scene)
    {
        var renderer = Renderer.Current;
        var (list, target) = (new DrawList(), new RenderTarget(4, 4, renderer.Samples));
        var known = new HashSet<(Mesh, int, Shader)>();
        foreach (var model in scene.Roots.SelectMany(root => root.FindAll<Model>()).ToArray())
        {
            foreach (var pixelsPerUnit in FarAndNearPixelsPerUnit)
            {
                var mesh = model.Mesh?.For(pixelsPerUnit, renderer.Quality);
                for (var part = 0; part < mesh?.Parts.Count; part++)
                {
                    if (model.MaterialOf(mesh, part) is not { } material || !known.Add((mesh, part, material.Shader)))
                        continue;
                    while (!SceneTree.Current.LoadsInAHurry && material.Awaits(null))
                        yield return null;
                    list.Start(Matrix4x4.Identity, target.Height, false);
                    list.Mesh(mesh, part, material, Matrix4x4.Identity, new Matrix4x4[mesh.Bones.Count]);
                    list.End();
                    yield return () => renderer.Rehearse(list, target);
                }
            }
        }
    }
}
