namespace Pelmora.Engine.Texts;

/// <summary>Where words stand in their rectangle, and how lines are aligned; stored by number.</summary>
public enum TextAnchor
{
    UpperLeft,
    Upper,
    UpperRight,
    Left,
    Middle,
    Right,
    LowerLeft,
    Lower,
    LowerRight,
}
