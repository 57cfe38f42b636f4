namespace Pelmora.Progression.Events;

/// <summary>
/// How something that the child has earned at an event shows itself: it pops up before everything else, and flies to its place.
/// </summary>
public static class RevealSteps
{
    private const float Seconds = 0.5f;

    /// <summary>Brings it up to the size that it has.</summary>
    public static void PopUp(Component owner, Node thing)
    {
        var size = thing.LocalScale.X;
        thing.IsSwitchedOn = true;
        thing.LocalScale = Vector3.Zero;
        owner.Tween.ScaleTo(thing, size, Seconds, EaseType.EaseOutBounce, tag: "bounce");
    }

    /// <summary>It arrives as large as what is to be seen there from then on, and gives way to it.</summary>
    /// <param name="landed">is told where</param>
    public static void FlyTo(Component owner, Node thing, Node place, Action<Vector3> landed)
    {
        var flight = owner.Tween.CreateSet("RewardAnimationSequence", () => landed(place.Position));
        flight.AddTrack(0).AddMoveTo(thing, place.Position, Seconds, EaseType.EaseInOutCubic,
            () => (thing.IsSwitchedOn, place.IsSwitchedOn) = (false, true));
        flight.AddTrack(1)
            .AddScaleTo(thing, thing.LocalScale.X * place.WorldScale.X / thing.WorldScale.X, Seconds, EaseType.EaseInOutCubic);
        flight.Play();
    }
}
