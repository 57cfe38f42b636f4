using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Animation;

/// <summary>Keeps its node on a bone of a flat skeleton.</summary>
public sealed class BoneFollower : Component
{
    public Skeleton? Skeleton { get; set; }
    public string Bone { get; set; } = "";
    public bool FollowsTurn { get; set; } = true;

    /// <summary>It may be switched on at the end of a step, and is drawn before the next one.</summary>
    protected internal override void OnEnabled() => LateUpdate();

    protected internal override void LateUpdate()
    {
        if (!Skeleton.Exists() || Skeleton.PlaceOf(Bone) is not { } place)
            return;
        Node.Position = place.Translation;
        if (FollowsTurn)
            Node.Rotation = Angles.Facing(new(place.M31, place.M32, place.M33), new(place.M21, place.M22, place.M23));
    }
}
