namespace Pelmora.Activities.Pet;

/// <summary>
/// A tap on this node's collider makes the pet that stands there giggle, unless it is busy with something else.
/// </summary>
public sealed class TicklishSpot : Component
{
    public required Camera Cam { get; set; }

    /// <summary>The moves of its pet need the state and the trigger "React".</summary>
    public required Node PetContainer { get; set; }

    protected override void OnStart() => Listen(Managers.InputManager.Taps, OnTap);

    private void OnTap(Vector2 position)
    {
        if (Cam.CheckRay<TicklishSpot>(position, 1 << Node.Layer) != this
            || PetContainer.FindInChildren<Character>()?.AnimationController is not { } moves
            || moves.GetAnimator() is not { } animator
            || !(animator.IsChanging() ? animator.NextState() : animator.CurrentState()).Is(AnimNames.GENERIC_Idle))
            return;
        moves.GoToState(AnimNames.PET_React);
        Managers.SoundManager.PlaySound("Pet_Tickled");
    }
}
