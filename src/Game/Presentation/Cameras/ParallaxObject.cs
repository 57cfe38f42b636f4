namespace Pelmora.Presentation.Cameras;

/// <summary>A layer of a scene that follows the camera a little, and so seems far away.</summary>
public sealed class ParallaxObject : Component
{
    private const int Nearest = 1000;

    private IReadOnlyList<Drawable> _renderers = [];
    private int? _factor;

    /// <summary>Where the camera is when the layer stands at <see cref="ObjOrigin"/>.</summary>
    public Vector3 CamOrigin { get; set; }
    public Vector3 ObjOrigin { get; set; }

    /// <summary>Sorts all that is below the node too.</summary>
    public bool SortChilren { get; set; }
    public Camera? Cam { get; set; }

    /// <summary>In thousandths of the camera's way. Who follows more lies further back.</summary>
    public int ParallaxFactor { get; set; }
    public bool Active { get; private set; } = true;

    public void ToggleActivate(bool isActive) => Active = isActive;

    /// <summary>Takes the places of layer and camera as they are now for the origins.</summary>
    public void EditorRefresh()
    {
        (ObjOrigin, CamOrigin) = (Node.Position, Cam?.Node.Position ?? CamOrigin);
        (_factor, Active) = (null, true);
        OnStart();
    }

    protected override void OnStart() =>
        _renderers = SortChilren ? Node.FindAll<Drawable>() : [.. Node.Components.OfType<Drawable>()];

    protected override void Update()
    {
        if (_factor != ParallaxFactor)
        {
            _factor = ParallaxFactor;
            foreach (var renderer in _renderers)
                renderer.Order = Nearest - ParallaxFactor;
        }

        if (Active && Cam.Exists())
            Node.Position = ObjOrigin + (Cam.Node.Position - CamOrigin) * (ParallaxFactor * 0.001f);
    }
}
