namespace Pelmora.Drawing;

/// <summary>The location in which a child colours, draws and traces, as its tools and the libraries before it see it.</summary>
public interface IDrawingTable
{
    SurfaceManager Surface { get; }
    ColoringType PageType { get; }

    /// <summary>The child goes on with a picture that it has begun before.</summary>
    bool IsContinued { get; }

    /// <summary>Back leads to the world.</summary>
    bool FromWorld { get; set; }

    /// <summary>Nobody waits for this drawing, so it is kept only when the child has drawn something.</summary>
    bool IsSpareSheet { get; set; }

    void SetColoringLines(ColoringPage page, ColoringType type);
    void SetTracing(ColoringPage? page, Template tracing);
    void SetColoringPageId(string id);
    void SetPageType(ColoringType type);
    void SetColoringSavePageId(string id, bool needsLoad);
    void CompleteTracing();
}
