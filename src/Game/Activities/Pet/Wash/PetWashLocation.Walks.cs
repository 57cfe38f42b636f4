/*
 * Walks the pet into the tub and, after the wash, out of the room. IntroAnim and OutroAnim get a
 * tween set from BeginWalk, which moves the pet evenly over the floor for two seconds, lay a hop
 * and a turn over it on further tracks, and only then play it. The moves are relative, so walk and
 * hop add up on the same node. The tags must match those that Exit kills, or a walk could run on
 * after the visit.
 */
namespace Pelmora.Activities.Pet.Wash;

/// <summary>A pet comes from the left and hops into the tub; when it is clean it hops out and leaves to the right.</summary>
public sealed partial class PetWashLocation
{
    private const float WalkSeconds = 2;
    private const float HalfHopSeconds = WalkSeconds / 8;
    private const float TubHeight = 2;

    /// <summary>From the middle of the tub.</summary>
    private static readonly Vector3 Entrance = new(-12, -TubHeight, -6);

    private void IntroAnim()
    {
        if (_petCharacter is not { Node: var body } pet)
            return;
        body.Position = PetContainer.Position + Entrance;
        body.Rotation = Angles.Facing(new(1, 0, 0.2f), Vector3.UnitY);
        var walk = BeginWalk(pet, "WashIntro", new(12, 0, 6), () =>
        {
            (body.LocalPosition, body.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
            CompleteState(WashState.INTRO);
        });
        // The entrance lies 2 too low, so 4 up and 2 down end level with the container. On this
        // track 1 s of waiting, 0.5 s of hop and 0.5 s of turning fill the 2 s of the walk.
        AddHop(walk.AddTrack(1), pet, WalkSeconds * 0.5f, rise: 2 * TubHeight, fall: TubHeight);
        walk.AddTrack(1).AddRotateTo(body, new(0, 180, 0), WalkSeconds * 0.25f, EaseType.EaseInQuart);
        walk.Play();
    }

    private void OutroAnim()
    {
        if (_petCharacter is not { Node: var body } pet)
            return;
        var (from, to) = (body.Rotation, Angles.Facing(new(1, 0, -0.5f), Vector3.UnitY));
        var walk = BeginWalk(pet, "WashOutro", new(12, 0, -6), Reset);
        walk.AddTrack(1).AddStepFunction(share => body.Rotation = Quaternion.Slerp(from, to, share),
            WalkSeconds * 0.5f, EaseType.EaseOutQuart);
        // The reverse of the way in: 2 up and 4 down, from 0.4 s to 0.9 s.
        AddHop(walk.AddTrack(2), pet, WalkSeconds * 0.2f, rise: TubHeight, fall: 2 * TubHeight);
        walk.Play();
    }

    private KivTween.Set BeginWalk(Character pet, string tag, Vector3 way, Action arrived)
    {
        TriggerPetAnimation(AnimNames.GENERIC_Moving);
        pet.AnimationController.UpdateLiveParam("Speed", 1.5f);
        // Idle is requested before arrived runs, so that an animation requested there is not
        // replaced by it.
        var walk = Tween.CreateSet(tag, () =>
        {
            TriggerPetAnimation(AnimNames.GENERIC_Idle);
            arrived();
        });
        walk.AddTrack(0).AddMoveBy(pet.Node, way, WalkSeconds, EaseType.Linear);
        return walk;
    }

    private void AddHop(KivTween.Track track, Character pet, float waitSeconds, float rise, float fall)
    {
        var shadow = pet.DragEnvObject?.ShadowManager;
        track.AddWait(waitSeconds, () =>
        {
            TriggerPetAnimation(AnimNames.PET_React);
            shadow?.FadeShadow(fadeIn: false, HalfHopSeconds);
        });
        track.AddMoveBy(pet.Node, new(0, rise, 0), HalfHopSeconds, EaseType.EaseOutCubic);
        track.AddMoveBy(pet.Node, new(0, -fall, 0), HalfHopSeconds, EaseType.EaseInCubic, () =>
        {
            shadow?.FadeShadow(fadeIn: true, HalfHopSeconds);
            TriggerPetAnimation(AnimNames.GENERIC_Moving);
        });
    }
}
