namespace Pelmora.Activities.Learning.Letters;

/// <summary>How tiles and cans lean.</summary>
internal static class Tilts
{
    /// <summary>Each step goes on from where the last one has left the node, so most of the turn is made early.</summary>
    public static KivTweenClip AddTiltTowards(this KivTween.Track track, Node node, float degrees, float seconds, EaseType ease)
    {
        var target = Angles.Turn(0, 0, degrees);
        return track.AddStepFunction(
            share => node.LocalRotation = Quaternion.Slerp(node.LocalRotation, target, Math.Clamp(share, 0, 1)), seconds, ease);
    }
}
