/*
 * Splits a GraphicMesh into one set of vertices and indices per mesh page, each with its own
 * texture and material, and hands these to the draw list. Take copies the mesh, so later changes
 * to it show only after another Take. Draw can then be repeated with a new world matrix at no
 * extra work here; only a tint that differs from the last one makes the pages rewrite their vertex
 * colours.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>The finished mesh of a graphic, sorted by texture, as it goes to the screen each frame.</summary>
internal sealed class DrawnMesh
{
    private readonly List<Page> _pages = [];
    private int _pageCount;
    private Color _tint = Color.White;

    public void Take(GraphicMesh mesh)
    {
        _pageCount = mesh.Pages.Count;
        // The pages are about to be filled with untinted colours, which is what white stands for.
        _tint = Color.White;
        // Surplus pages stay in the list with their arrays for a later mesh; _pageCount keeps them
        // from being drawn.
        while (_pages.Count < _pageCount)
            _pages.Add(new());
        for (var i = 0; i < _pageCount; i++)
            _pages[i].Take(mesh, i);
    }

    public void Draw(DrawList list, in Matrix4x4 world, Color tint)
    {
        for (var i = 0; i < _pageCount; i++)
        {
            if (tint != _tint)
                _pages[i].Tint(tint);
            _pages[i].Draw(list, world);
        }

        _tint = tint;
    }

    private sealed class Page
    {
        private Texture? _texture;
        private Material? _material;
        private Vertex[] _vertices = [];
        /// <summary>
        /// The untinted colours, index for index with _vertices, so that each tint starts from them
        /// and not from the previous result.
        /// </summary>
        private uint[] _colors = [];
        private int[] _indices = [];
        private int _vertexCount;
        private int _indexCount;

        public void Take(GraphicMesh mesh, int page)
        {
            (_texture, _material) = mesh.Pages[page];
            if (_vertices.Length < mesh.VertexCount)
                (_vertices, _colors) = (new Vertex[mesh.VertexCount], new uint[mesh.VertexCount]);
            if (_indices.Length < mesh.Indices.Count)
                _indices = new int[mesh.Indices.Count];

            // Maps mesh vertices to places in this page: pages 0, 1, 0 give page 0 the places 0,
            // -1, 1.
            Span<int> places = mesh.VertexCount <= 1024 ? stackalloc int[mesh.VertexCount] : new int[mesh.VertexCount];
            _vertexCount = 0;
            for (var i = 0; i < mesh.VertexCount; i++)
            {
                var vertex = mesh[i];
                places[i] = vertex.Page == page ? _vertexCount : -1;
                if (vertex.Page != page)
                    continue;
                _colors[_vertexCount] = vertex.Color;
                _vertices[_vertexCount++] = new(vertex.Position, new(vertex.Uv0.X, vertex.Uv0.Y), vertex.Color, vertex.Uv1);
            }

            _indexCount = 0;
            for (var i = 0; i < mesh.Indices.Count; i++)
            {
                if (places[mesh.Indices[i]] >= 0)
                    _indices[_indexCount++] = places[mesh.Indices[i]];
            }
        }

        public void Tint(Color tint)
        {
            for (var i = 0; i < _vertexCount; i++)
                _vertices[i].Color = Multiply(_colors[i], tint);
        }

        public void Draw(DrawList list, in Matrix4x4 world)
        {
            if (_indexCount > 0)
                list.Triangles(_material!, _texture!, _vertices.AsSpan(0, _vertexCount), _indices.AsSpan(0, _indexCount), world);
        }

        private static uint Multiply(uint color, Color tint)
        {
            // Scales one byte: 200 by 0.5 gives 100. Red lies in the lowest byte, alpha in the
            // highest.
            static uint Part(uint part, float by) => (uint)MathF.Round((part & 255) * by);
            return Part(color, tint.R) | Part(color >> 8, tint.G) << 8 | Part(color >> 16, tint.B) << 16
                | Part(color >> 24, tint.A) << 24;
        }
    }
}
