using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet;

/// <summary>
/// A tap on this node's collider makes the pet that stands there giggle, unless it is busy with something else. A dancer, whose
/// moves have no state "React", giggles all the same, and is only squashed a little; so is a crayon.
/// </summary>
public sealed class TicklishSpot : TapSpot
{
    private static readonly Vector3 Squashed = new(1.12f, 0.86f, 1.12f);

    private Vector3 _usualScale;
    private KivTween.Set? _squash;

    public required Node PetContainer { get; set; }

    protected override void Answer()
    {
        base.Answer();
        if (PetContainer.FindInChildren<Animator>() is not { } animator)
            return;
        var pet = PetContainer.FindInChildren<Character>();
        if (!animator.Parameters.Any(parameter => parameter.Name == AnimNames.PET_React))
            Squash(pet?.Node ?? PetContainer);
        else if ((animator.IsChanging() ? animator.NextState() : animator.CurrentState()).Is(AnimNames.GENERIC_Idle))
            pet?.AnimationController.GoToState(AnimNames.PET_React);
        else
            return;
        Managers.SoundManager.PlaySound("Pet_Tickled");
    }

    private void Squash(Node body)
    {
        if (_squash is not { Active: true })
            _usualScale = body.LocalScale;
        _squash?.Kill();
        _squash = Tween.CreateSet("Tickled");
        var track = _squash.AddTrack(0);
        track.AddScaleTo(body, _usualScale * Squashed, 0.1f, EaseType.EaseOutQuad);
        track.AddScaleTo(body, _usualScale, 0.25f, EaseType.EaseOutBack);
        _squash.Play();
    }
}
