using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>Tells the layout that its node stands in how large it wants to be, or to leave it alone.</summary>
public sealed class LayoutSize : Component
{
    /// <summary>Without one, what is on the node decides.</summary>
    public float? Width { get; set; }
    public float? Height { get; set; }

    /// <summary>The layout neither places nor counts the node.</summary>
    public bool IsIgnored { get; set; }
}
