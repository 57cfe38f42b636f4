namespace Pelmora.Drawing;

/// <summary>The canvas that a drawing screen draws on.</summary>
public interface ISurfaceManager
{
    /// <summary>Looks at the page for thumbnails.</summary>
    Camera? CameraCapture { get; }
    EffectSurface? EffectSurface { get; }
    StickerSurface? StickerSurface { get; }
    IColoringSurface? ColoringSurface { get; }
    ColoringPageLinesSurface? LineSurface { get; }

    /// <summary>The child has done something that it has not taken back.</summary>
    bool HasWork { get; }
    bool UndoAvailable { get; }
    bool RedoAvailable { get; }

    /// <summary>Gives a point in the units of the page, from its middle.</summary>
    Vector2 ConvertScreenPointToSurfacePoint(Vector2 screen);
    bool IsPointInsideSurface(Vector2 point);

    /// <summary>False where something lies in front of the page.</summary>
    bool IsPointValid(Vector2 point);

    void DisableSurfaces();
    void EnableStickerSurface(bool exclusive);
    void DisablePinch();
    void EnablePinch();

    /// <param name="asPng">larger, and without any loss, whatever the path is called</param>
    void CaptureThumbnail(string path, bool asPng);

    /// <summary>Runs a task that lives as long as the canvas.</summary>
    FrameTask StartCanvasTask(IEnumerator<Step> task);
}

/// <summary>A location with a drawing canvas.</summary>
public interface ISurfaceManagerReference
{
    ISurfaceManager? SurfaceManager { get; }
}
