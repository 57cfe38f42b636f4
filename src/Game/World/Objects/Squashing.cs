namespace Pelmora.World.Objects;

/// <summary>Soft toys get flat and tall as they are lifted and land.</summary>
public static class Squashing
{
    /// <param name="height">1 is the thing at rest</param>
    public static void AddSquash(this KivTween.Track track, EnvObject thing, float height, float seconds) =>
        track.AddScaleTo(thing.MoveTarget, thing.RestScale * new Vector3(1, height, 1), seconds, EaseType.EaseInOutQuad);
}
