namespace Pelmora.Activities.Lab.Molds;

/// <summary>How far a row may be pulled along. Past its ends it gives way a little, and then slips back.</summary>
public readonly record struct ElasticEdges(float Lower, float Upper, float Reach)
{
    public float Hold(float place)
    {
        if (place >= Upper)
            return Upper + Give(place - Upper);
        return place <= Lower ? Lower - Give(Lower - place) : place;
    }

    private float Give(float beyond) => Math.Min(Reach, beyond) * (1 - Math.Clamp(beyond / Reach, 0, 1));
}
