namespace Pelmora.World;

// A pet that comes for the first time appears out of sparkles, spins and waves.
public partial class Habitat_Environment
{
    /// <summary>A new pet stands at the front, and not at the very edge: this share of the way from the middle.</summary>
    private const float ShareOfBounds = 0.8f;

    private KivTween.Set? _anim;

    public Template? NewPetEffectPrefab { get; set; }

    /// <summary>Whose arrival is to be played when the map is entered, or is playing.</summary>
    protected Character? NewPet { get; set; }

    /// <summary>Hides a pet that has just moved here, until the map is entered.</summary>
    public void NewPetAssignment(string petId)
    {
        if (GetPetCharacter(petId) is not { } pet)
            return;

        NewPet = pet;
        pet.Node.IsSwitchedOn = false;
        if (NavigableBounds?.Bounds is { Center: var center, Size: var size })
        {
            var (place, reach) = (pet.Node.Position, size / 2 * ShareOfBounds);
            pet.SetBehaviorEnabled(false);
            pet.PutAt(NearestNavPosition(new(Math.Clamp(place.X, center.X - reach.X, center.X + reach.X), place.Y, center.Z - reach.Z)));
        }

        SetIntroCameraTarget(pet.Node.Position, pet);
    }

    private void NewPetAnimation()
    {
        Node? effect = null;
        _anim?.Kill();
        _anim = Tween.CreateSet("NewPetAnim", () =>
        {
            (_anim, NewPet) = (null, null);
            effect?.Destroy();
        });
        var track = _anim.AddTrack(0);
        After(0, pet => effect = ShowNewPetEffect(pet));
        After(1.5f, pet =>
        {
            pet.Node.IsSwitchedOn = true;
            if (pet.IsBehaviorEnabled)
                pet.SetBehaviorEnabled(false);
            pet.FaceChild();
            pet.AnimationController.GoToState(AnimNames.PET_HappySpin);
        });
        After(1.5f, pet =>
        {
            if (!pet.IsBehaviorEnabled)
                pet.AnimationController.GoToState(AnimNames.PET_PickMe);
        });
        After(2.4f, pet =>
        {
            if (pet != GetFocusedPet())
                pet.SetBehaviorEnabled(true);
        });
        _anim.Play();

        void After(float seconds, Action<Character> step) => track.AddWait(seconds, () =>
        {
            if (NewPet.Exists())
                step(NewPet);
        });
    }

    private Node? ShowNewPetEffect(Character pet)
    {
        if (NewPetEffectPrefab == null)
            return null;

        Managers.SoundManager.PlaySound("Open_Pet_Spawn");
        var effect = NewPetEffectPrefab.Spawn(CharactersContainer);
        (effect.Position, effect.Rotation) = (pet.Node.Position, Quaternion.Identity);
        return effect;
    }
}
