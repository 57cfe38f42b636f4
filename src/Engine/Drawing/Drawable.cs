using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>Everything in a scene that a camera can see: sprites, meshes, particles, lines, words in space.</summary>
public abstract class Drawable : Component
{
    private IReadOnlyList<Material>? _ownMaterials;

    /// <summary>Higher is nearer. Flat things are drawn by it alone; solid meshes use depth.</summary>
    public int Order { get; set; }

    public Color Color { get; set; } = Color.White;

    /// <summary>One for each slot of the thing. They are shared until <see cref="OwnMaterials"/> is called.</summary>
    public IReadOnlyList<Material> Materials { get; set; } = [];

    /// <summary>True when a camera had it in view in the last step.</summary>
    public bool IsVisible { get; private set; }

    /// <summary>It came into view, or left that of the last camera.</summary>
    public event Action<bool>? VisibilityChanged;

    /// <summary>The box in the world that it takes up.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Whether the materials are copies that only this one uses.</summary>
    public bool HasOwnMaterials => _ownMaterials != null && _ownMaterials == Materials;

    /// <summary>Replaces the materials with copies that only this one uses.</summary>
    public IReadOnlyList<Material> OwnMaterials()
    {
        if (_ownMaterials != Materials)
            Materials = _ownMaterials = [.. Materials.Select(material => material.Copy())];
        return _ownMaterials;
    }

    /// <summary>Whether a camera that has its layer draws it; a canvas belongs to one camera alone.</summary>
    protected internal virtual bool ShowsTo(Camera camera) => true;

    internal void Show(bool isVisible)
    {
        IsVisible = isVisible;
        VisibilityChanged?.Invoke(isVisible);
    }

    /// <summary>Adds what is to be seen. State is only read here.</summary>
    protected internal abstract void Draw(DrawList list);
}
