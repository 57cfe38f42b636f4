namespace Pelmora.Drawing.Strokes;

/// <summary>Makes something of a finger's way over the page. Points are in the page's own units, from its middle.</summary>
public interface IStrokeHandler
{
    bool StrokeStarted { get; }
    void StartStroke(Vector2 point);
    void AddToStroke(Vector2 point);

    /// <summary>The stroke is over when its last piece has been drawn, in one of the next steps.</summary>
    void EndingStroke(Vector2 point);

    /// <summary>The finger turned out to mean something else.</summary>
    void CancelStroke();
    void FinalizeStroke();
}
