namespace Pelmora.Progression.Rewards;

/// <summary>How chests and prizes give way like soft toys.</summary>
internal static class Squashing
{
    extension(KivTween.Track track)
    {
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
