using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface;

/// <summary>Stands beside a graphic and rewrites its mesh each time it is built.</summary>
public abstract class GraphicModifier : Component
{
    public abstract void ModifyMesh(GraphicMesh mesh);

    /// <summary>Has the graphic built again before the next drawing.</summary>
    protected void Refresh() => Node.Find<Graphic>()?.Refresh();

    protected internal override void OnEnabled() => Refresh();
    protected internal override void OnDisabled() => Refresh();
}
