namespace Pelmora.World.Maps;

public enum NavMeshGeometrySetting
{
    DisableRenderer,
    DisableObject,
}

/// <summary>Hides what is only there to shape the pets' ways.</summary>
public sealed class NavMeshGeometry : Component
{
    private bool _gameObjectWasActive;
    private bool _rendererWasActive;

    public NavMeshGeometrySetting Type { get; set; }

    /// <summary>The first at or below its node when none is named.</summary>
    public Drawable? Renderer { get; set; }

    private Drawable? Shown => Renderer ??= Node.FindInChildren<Drawable>(evenInactive: true);

    public void StoreActiveStatus() => (_gameObjectWasActive, _rendererWasActive) = (Node.IsActive, Shown is { Enabled: true });

    public void Restore()
    {
        Node.IsSwitchedOn = _gameObjectWasActive;
        Shown?.Enabled = _rendererWasActive;
    }

    protected override void OnStart()
    {
        if (Type == NavMeshGeometrySetting.DisableObject)
            Node.IsSwitchedOn = false;
        else
            Shown?.Enabled = false;
    }
}

/// <summary>Marks the node below which such geometry is gathered.</summary>
public sealed class NavMeshGeometryController : Component;
