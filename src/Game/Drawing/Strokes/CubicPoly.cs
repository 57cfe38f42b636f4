namespace Pelmora.Drawing.Strokes;

/// <summary>c0 + c1 t + c2 t² + c3 t³: one coordinate of a piece of curve, for t from 0 to 1.</summary>
public readonly record struct CubicPoly(float C0, float C1, float C2, float C3)
{
    public float Eval(float t) => C0 + t * (C1 + t * (C2 + t * C3));
}
