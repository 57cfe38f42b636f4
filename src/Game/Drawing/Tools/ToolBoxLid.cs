namespace Pelmora.Drawing.Tools;

/// <summary>The lid of the tool box, which swings up and lets light in.</summary>
public sealed class ToolBoxLid : Component
{
    private const float OpenAngle = 65;
    private const float LipAngle = 30;

    // Both turn about their lower edges.
    public required Node LidFront { get; set; }
    public required Node LidBack { get; set; }

    /// <summary>The outside, seen while it is closed, and the edge and the inside, seen while it is open.</summary>
    public required Node LidTop { get; set; }
    public required Node LidLip { get; set; }

    // What gets darker as it closes.
    public Image? BoxBack { get; set; }
    public required Image LidLeft { get; set; }
    public required Image LidRight { get; set; }
    public Image? LidInnerBack { get; set; }
    public Image? LidInnerTop { get; set; }

    /// <summary>A pale light behind the box, which sets it off from the scene.</summary>
    public required Image BackgroundImg { get; set; }

    public void Close()
    {
        Turn(0);
        BackgroundImg.SetAlpha(0);
    }

    /// <param name="progress">0 is closed, 1 is open.</param>
    public void AnimateOpen(float progress)
    {
        var open = Math.Clamp(progress, 0, 1);
        Turn(open);
        var light = Math.Max(open, 0.4f);
        Shade(0.1f + 0.9f * light, 0.66f * light, 0.1f + 0.8f * light, -0.2f + 0.74f * light);
        BackgroundImg.SetAlpha(0.5f * open);
    }

    /// <param name="progress">0 is open, 1 is closed.</param>
    public void AnimateClose(float progress)
    {
        var closed = Math.Clamp(progress, 0, 1);
        Turn(1 - closed);
        var dark = Math.Min(closed, 0.6f);
        Shade(1 - 0.9f * dark, 0.66f - 0.66f * dark, 1 - 0.1f * dark, 0.54f - 0.74f * dark);
        BackgroundImg.SetAlpha(0.5f - 0.5f * closed);
    }

    private void Turn(float open)
    {
        var angle = OpenAngle * open;
        LidFront.LocalAngles = new(angle, 0, 0);
        LidBack.LocalAngles = new(angle, 0, 0);
        LidLip.IsSwitchedOn = angle > LipAngle;
        LidTop.IsSwitchedOn = angle <= LipAngle;
    }

    private void Shade(float back, float sides, float innerBack, float innerTop)
    {
        SetGray(BoxBack, back);
        SetGray(LidLeft, sides);
        SetGray(LidRight, sides);
        SetGray(LidInnerBack, innerBack);
        SetGray(LidInnerTop, innerTop);
    }

    private static void SetGray(Image? face, float gray)
    {
        gray = Math.Max(gray, 0);
        face?.Color = new(gray, gray, gray);
    }
}
