/*
 * Turns living particles into quads of four corners and six indices and hands them to the draw
 * list, one batch for each picture in use. Draw finds the two axes that all quads share, then has
 * Place pack the particles of one kind from the front of the corner array. The arrays are kept
 * between calls, and each batch overwrites the corners of the one before.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Effects;

/// <summary>Draws particles as small pictures that face whoever looks.</summary>
internal sealed class ParticleCards
{
    private Vertex[] _corners = [];
    private int[] _indices = [];

    public void Draw(Particles particles, DrawList list)
    {
        var living = particles.Living;
        var pictures = particles.Pictures;
        // Grows to twice what lives now: 100 particles get 800 corners and 1200 indices, enough
        // until there are 201.
        if (_corners.Length < living.Length * 4)
            Grow(living.Length * 2);

        // Particles that stay behind already hold world places, so the node's matrix must not move
        // them again.
        var home = particles.StayBehind ? Matrix4x4.Identity : particles.Node.WorldMatrix;
        var (right, up) = (Vector3.UnitX, Vector3.UnitY);
        if (!particles.IsFlat)
        {
            // However their node is turned.
            var toHome = particles.StayBehind ? Matrix4x4.Identity : particles.Node.WorldToLocal;
            // The columns of the view matrix hold the viewer's axes in the world. Normalizing
            // takes out the node's scale, which home applies later.
            right = Vector3.Normalize(Vector3.TransformNormal(new(list.View.M11, list.View.M21, list.View.M31), toHome));
            up = Vector3.Normalize(Vector3.TransformNormal(new(list.View.M12, list.View.M22, list.View.M32), toHome));
        }

        var material = particles.Materials.Count > 0 ? particles.Materials[0] : pictures.Count > 0 ? CommonLooks.Current.Flat
            : CommonLooks.Current.Patch;
        // Particles with the same picture are drawn together; there are few kinds.
        for (var kind = 0; kind < Math.Max(pictures.Count, 1); kind++)
        {
            var uv = pictures.Count > 0 ? pictures[kind].Uv : new(-1, -1, 2, 2);
            var count = 0;
            foreach (ref readonly var particle in living)
            {
                if (particle.Kind == kind)
                    Place(particles, particle, uv, right, up, count++);
            }

            if (count > 0)
            {
                var texture = pictures.Count > 0 ? pictures[kind].Texture : Texture.White;
                list.Triangles(material, texture, _corners.AsSpan(0, count * 4), _indices.AsSpan(0, count * 6), home);
            }
        }
    }

    private void Place(Particles particles, in Particle particle, Rect uv, Vector3 right, Vector3 up, int index)
    {
        var half = particle.Size * particles.SizeOverLife.At(particle.Share) / 2;
        // At a Turn of 90, across becomes up and along becomes minus right: a quarter turn
        // counterclockwise.
        var (sin, cos) = MathF.SinCos(particle.Turn * MathF.PI / 180);
        var across = (right * cos + up * sin) * half * particles.Proportions.X;
        var along = (up * cos - right * sin) * half * particles.Proportions.Y;
        var color = (particle.Color * particles.ColorOverLife.At(particle.Share) * particles.Color).ToVertex();
        var first = index * 4;
        _corners[first] = new(particle.Place - across - along, uv.Min, color);
        _corners[first + 1] = new(particle.Place - across + along, new(uv.X, uv.Max.Y), color);
        _corners[first + 2] = new(particle.Place + across + along, uv.Max, color);
        _corners[first + 3] = new(particle.Place + across - along, new(uv.Max.X, uv.Y), color);
    }

    private void Grow(int count)
    {
        (_corners, _indices) = (new Vertex[count * 4], new int[count * 6]);
        for (var i = 0; i < count; i++)
        {
            // Quad 1 gets 4, 5, 6, 4, 6, 7. Indices depend only on the quad's position, so they
            // are written only when the arrays grow.
            ReadOnlySpan<int> indices = [i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3];
            indices.CopyTo(_indices.AsSpan(i * 6));
        }
    }
}
