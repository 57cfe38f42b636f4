using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>Keeps all flat things of a node and below together: to the rest of the scene they have one order.</summary>
public sealed class SortingGroup : Component
{
    public int Order { get; set; }
}
