using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>How a control looks in one of its states.</summary>
public sealed record ControlLook
{
    /// <summary>Colours the control's image.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Of the control with everything on it.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Takes the place of the image's own picture.</summary>
    public Picture? Picture { get; set; }

    /// <summary>Moves the control's face.</summary>
    public Vector2 Shift { get; set; }
}
