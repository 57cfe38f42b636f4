namespace Pelmora.Creations.Prototypes.Brushes;

/// <summary>Lets the brush bench be started by its name.</summary>
public sealed class BrushProtoLocation : LocationController
{
    public override string Parent => "ColoringMap";
}
