using System.Globalization;

namespace Pelmora.Drawing.Tracing;

/// <summary>One line to draw after.</summary>
public sealed class SplineController : Component
{
    public required SplinePath Spline { get; set; }
    public required SplineLine Renderer { get; set; }

    /// <summary>Runs along the line and shows the way.</summary>
    public required SplineFollower Tracer { get; set; }
    public string Id { get; set; } = "";

    /// <summary>It is drawn from its end to its beginning.</summary>
    public bool ReverseDirection { get; set; }
    public int PenSize { get; set; }

    /// <summary>Where in the world the pen is put down.</summary>
    public Vector3 Start => Spline.Node.ToWorld(Spline.PointAt(ReverseDirection ? 1 : 0));

    /// <summary>Reads the pen size from the style of an SVG drawing, such as "fill:none;stroke-width:12".</summary>
    public void SetStyle(string style)
    {
        foreach (var setting in style.Split(';'))
        {
            if (setting.Split(':') is ["stroke-width", var width])
                PenSize = int.TryParse(width, NumberStyles.Integer, CultureInfo.InvariantCulture, out var size) ? size : 0;
        }
    }

    /// <summary>Shows the line up to a share of its length.</summary>
    internal void ShowTo(float share)
    {
        Renderer.From = ReverseDirection ? 1 - share : 0;
        Renderer.To = ReverseDirection ? 1 : share;
    }

    internal void MoveTracerTo(float share) => Tracer.Share = ReverseDirection ? 1 - share : share;
}
