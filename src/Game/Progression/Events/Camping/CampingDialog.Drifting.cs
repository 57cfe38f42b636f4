/*
 * Moves the clouds and butterflies a step each frame, in a space that wraps at Edge on either
 * side. SendButterflies gives the butterflies their first direction when the dialog is set up, and
 * Update then calls Drift. A butterfly's direction is kept in its node's rotation, which Fly
 * reads, nudges and writes back.
 */
namespace Pelmora.Progression.Events.Camping;

// Clouds and butterflies cross the camp all the time.
public sealed partial class CampingDialog
{
    private const float NearestEdge = 1300;
    private const float LargestCloud = 552;
    private const float CloudSpeed = 20;
    private const float ButterflySpeed = 15;
    private const float HighestButterfly = 700;

    /// <summary>Beyond it they are out of sight, to either side.</summary>
    private float Edge => MathF.Max(NearestEdge, (Node.UseBox().Size.X + LargestCloud) / 2);

    /// <summary>Those behind are slower than those in front.</summary>
    private static float PaceOf(int index) => 1 + 0.25f * (index % 4);

    /// <summary>
    /// Even indexes start to the right and odd ones to the left, the same split by which Fly steers
    /// them.
    /// </summary>
    private void SendButterflies()
    {
        for (var i = 0; i < Butterflies.Count; i++)
        {
            Butterflies[i].SetTrigger("FlyForward");
            Face(Butterflies[i].Node, new(i % 2 == 0 ? 1 : -1, 0, 0));
        }
    }

    private void Drift()
    {
        var seconds = App.Current.Clock.DeltaSeconds;
        for (var i = 0; i < Clouds.Count; i++)
        {
            var place = Clouds[i].LocalPosition;
            place.X += CloudSpeed * seconds * PaceOf(i);
            // Going back by the full width keeps the overshoot: with Edge at 1300, a cloud at 1303
            // goes on from -1297.
            Clouds[i].LocalPosition = place.X > Edge ? place with { X = place.X - 2 * Edge } : place;
        }

        for (var i = 0; i < Butterflies.Count; i++)
            Fly(Butterflies[i].Node, i, seconds);
    }

    private void Fly(Node butterfly, int index, float seconds)
    {
        var goesRight = index % 2 == 0;
        var heading = butterfly.Forward + new Vector3(goesRight ? 0.1f : -0.1f, Chance.Range(-0.1f, 0.1f), 0);
        heading = heading.Length() > 0.00001f ? Vector3.Normalize(heading) : Vector3.Zero;
        // Scale is part of the speed, so a butterfly that looks nearer also crosses faster.
        var place = butterfly.LocalPosition + heading * butterfly.LocalScale.X * seconds * ButterflySpeed * PaceOf(index);
        Face(butterfly, Vector3.Lerp(butterfly.Forward, heading, Math.Clamp(seconds * 5, 0, 1)));
        if (goesRight ? place.X > Edge : place.X < -Edge)
        {
            butterfly.LocalScale = new(Chance.Range(goesRight ? 1f : 2f, 7f));
            place = place with { X = goesRight ? -Edge : Edge, Y = Chance.Range(0, HighestButterfly) };
        }

        butterfly.LocalPosition = place;
    }

    private static void Face(Node butterfly, Vector3 direction)
    {
        // A direction of almost no length gives nothing to face, so the old rotation stays.
        if (direction.LengthSquared() > 1e-8f)
            butterfly.Rotation = Angles.Facing(direction, Vector3.UnitY);
    }
}
