using Pelmora.Engine.Effects;

namespace Pelmora.GardenAr.Garden;

/// <summary>Little flowers that fall out of bottles into the pot. More and more of them stay lying on the earth.</summary>
public sealed class StrewnFlowers : Component
{
    private const int Most = 42;

    /// <summary>A wild hand pours faster than anybody can see, or a weak machine can draw.</summary>
    private const int MostAtOnce = 3;

    // In the measures of the pot.
    private const float Weight = 2;
    private const float Breadth = 0.07f;
    private const float Height = 0.045f;

    private IReadOnlyList<Particles> _kinds = [];
    private int _lying;

    /// <summary>How much of a whole heap may lie there, from 0 to 1.</summary>
    public float Fullness { get; set; }

    /// <summary>Wherever the mouth of the bottle is, they fly into the pot.</summary>
    public void Strew(Particles kind, Vector3 mouth, int count)
    {
        count = Math.Min(count, MostAtOnce);
        var start = Node.ToLocal(mouth);
        kind.Emit(count);
        foreach (ref var flower in kind.Living[^count..])
        {
            var (sin, cos) = MathF.SinCos(Chance.Range(0, MathF.Tau));
            var target = new Vector3(sin, 0, cos) * (Breadth * MathF.Sqrt(Chance.Value));
            target.Y = HeightAt(target);
            var top = MathF.Max(start.Y, target.Y) + Chance.Range(0.005f, 0.04f);
            var upwards = MathF.Sqrt(2 * Weight * (top - start.Y));
            var seconds = upwards / Weight + MathF.Sqrt(2 * (top - target.Y) / Weight);
            (flower.Place, flower.Velocity) = (start, ((target - start) / seconds) with { Y = upwards });
            flower.Life = _lying < Most * Fullness ? float.PositiveInfinity : seconds;
            if (flower.Life > seconds)
                _lying++;
        }
    }

    /// <summary>The earth takes them in.</summary>
    public void Vanish()
    {
        (_lying, Fullness) = (0, 0);
        foreach (var kind in _kinds)
        {
            foreach (ref var flower in kind.Living)
                (flower.Age, flower.Life) = (0, Chance.Range(0.3f, 0.9f));
        }
    }

    protected override void OnCreated() => _kinds = Node.FindAll<Particles>(evenInactive: true);

    protected override void Update()
    {
        foreach (var kind in _kinds)
        {
            foreach (ref var flower in kind.Living)
            {
                if (flower.Velocity == default)
                    continue;
                flower.Velocity.Y -= Weight * Clock.DeltaSeconds;
                if (flower.Velocity.Y > 0 || flower.Place.Y > HeightAt(flower.Place))
                    continue;
                flower.Place.Y = HeightAt(flower.Place);
                (flower.Velocity, flower.Spin) = (default, 0);
            }
        }
    }

    /// <summary>They lie highest in the middle.</summary>
    private float HeightAt(Vector3 place)
    {
        var share = new Vector2(place.X, place.Z).Length() / Breadth;
        return Height * Fullness * (1 - share * share);
    }
}
