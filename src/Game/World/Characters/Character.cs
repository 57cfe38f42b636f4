using Pelmora.Pets;
using Pelmora.Pets.Behaviors;
using Pelmora.Pets.Bodies;
using Pelmora.World.Holders;

namespace Pelmora.World.Characters;

public enum CharacterType
{
    PET,
    CRAYON,
}

/// <summary>A pet or a crayon as it lives in a map.</summary>
public sealed partial class Character : Component, IConstrainable
{
    private IConstrainer? _constrainer;
    private Node? _home;
    private Vector3 _place;
    private Vector3 _scale;

    public CharacterType Type { get; set; }

    /// <summary>That of the pet whose body it is; empty without one.</summary>
    public string Id => Find<PetBase>()?.PetDef?.Id ?? "";

    /// <summary>All that is seen of it.</summary>
    public required Node ModelObject { get; set; }
    public required CharacterAnimatorController AnimationController { get; set; }

    /// <summary>Without it, it counts as seen.</summary>
    public CharacterVisibility? CharacterVisibility { get; set; }

    /// <summary>What the child picks it up by, with its shadow.</summary>
    public EnvObject? DragEnvObject { get; set; }

    /// <summary>Keeps its place in the world.</summary>
    public CharacterPersistentWorldPosition? Persistence { get; set; }

    /// <summary>The toy that it is playing with, which sets and clears this.</summary>
    public EnvObject? EngagedWithObject { get; set; }

    /// <summary>A portal is carrying it.</summary>
    public bool BeingTransferred { get; set; }

    /// <summary>None where it only shows itself.</summary>
    public ICharacterBrain? Brain => Node.FindInParents<ICharacterBrain>();

    /// <summary>Whether it does as it likes.</summary>
    public bool IsBehaviorEnabled => Brain is { IsEnabled: true };

    /// <summary>What moves through the map.</summary>
    public Node SceneObject => Brain?.Node ?? Node;
    public bool CurrentlyConstrainable { get; set; } = true;
    public bool CurrentlyConstrained => _constrainer != null;
    public ConstrainType ConstrainType => ConstrainType.Pet;
    public Vector3? ConstrainVectorData { get; set; }

    // Before anything starts, so that the very first state that is asked for is looked up in the right file.
    protected override void OnCreated()
    {
        AnimationController.SetCharacterType(Type);
        FindAgent();
    }

    public void CrayonWave() => AnimationController.GoToState(AnimNames.Crayon_Wave);

    /// <summary>Whoever is held stays quiet.</summary>
    public void SetBehaviorEnabled(bool enabled)
    {
        if (!CurrentlyConstrained)
            Brain?.SetEnabled(enabled);
    }

    public void SetConstrained(IConstrainer holder, Vector3 positionOffset, Vector3 rotationOffset, bool constrainZRotation)
    {
        if (_constrainer == holder)
            return;
        if (CurrentlyConstrained)
            ReleaseConstrained(reset: false, enableBehavior: false);
        SetBehaviorEnabled(false);
        AnimationController.GoToState(AnimNames.GENERIC_Idle);

        var thing = SceneObject;
        (_constrainer, _home, _place, _scale) = (holder, thing.Parent, thing.Position, thing.LocalScale);
        var upright = thing.LocalAngles.Z;
        thing.SetParent(holder.SourceTransform, keepWorldPlace: !holder.ConstrainScale);
        thing.LocalPosition = positionOffset;
        thing.LocalAngles = rotationOffset with { Z = constrainZRotation ? rotationOffset.Z : upright };
        Find<CompanionPet>()?.SetConstrained(holder);
    }

    public void ReleaseConstrained(bool reset, bool enableBehavior)
    {
        if (_constrainer is { } holder)
        {
            _constrainer = null;
            holder.ReleaseConstraint(this);
            var thing = SceneObject;
            thing.SetParent(_home.Exists() ? _home : null);
            thing.LocalScale = _scale;
            if (reset)
                thing.Position = _place;
            Find<CompanionPet>()?.RemoveConstrained();
        }

        if (enableBehavior)
            SetBehaviorEnabled(true);
    }
}
