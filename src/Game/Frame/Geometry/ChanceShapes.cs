namespace Pelmora.Frame.Geometry;

/// <summary>Points that are spread evenly over a shape with a radius of 1.</summary>
public static class ChanceShapes
{
    extension(Chance chance)
    {
        public Vector3 InsideBall()
        {
            while (true)
            {
                var point = new Vector3(chance.Range(-1f, 1f), chance.Range(-1f, 1f), chance.Range(-1f, 1f));
                if (point.LengthSquared() <= 1)
                    return point;
            }
        }

        public Vector2 InsideDisc()
        {
            var (sin, cos) = MathF.SinCos(chance.Value * MathF.Tau);
            return new Vector2(cos, sin) * MathF.Sqrt(chance.Value);
        }
    }
}
