namespace Pelmora.World.Objects;

/// <summary>Soft toys get flat and tall as they are lifted and land, and so do chests and prizes.</summary>
public static class Squashing
{
    extension(KivTween.Track track)
    {
        /// <param name="height">1 is the thing at rest</param>
        public void AddSquash(EnvObject thing, float height, float seconds) =>
            track.AddScaleTo(thing.MoveTarget, thing.RestScale * new Vector3(1, height, 1), seconds, EaseType.EaseInOutQuad);

        /// <summary>One step after another, each to a width all round and a height.</summary>
        public void AddSquashes(Node node, EaseType ease, params ReadOnlySpan<(float Width, float Height, float Seconds)> steps)
        {
            foreach (var (width, height, seconds) in steps)
                track.AddScaleTo(node, new Vector3(width, height, width), seconds, ease);
        }

        public void AddLanding(Node node)
        {
            track.AddSquashes(node, EaseType.EaseOutQuad, (1.2f, 0.6f, 0.2f));
            track.AddSquashes(node, EaseType.EaseInOutQuad, (0.95f, 1.2f, 0.15f), (1, 1, 0.1f));
        }
    }
}
