namespace Pelmora.Activities.Learning.Shapes;

/// <summary>The shapes of the shapes game. The last three have no spoken name, so no toy is made of them.</summary>
public enum ShapesType
{
    Circle,
    Diamond,
    Oval,
    Rectangle,
    Square,
    Triangle,
    Star,
    Hexagon,
    Heart,
}
