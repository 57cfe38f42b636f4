namespace Pelmora.World.Characters;

public enum CharacterType
{
    PET,
    CRAYON,
}

/// <summary>A pet or a crayon as it lives in a map.</summary>
public sealed partial class Character : Component, IConstrainable
{
    private const float SecondsUntilShadow = 0.25f;

    private IConstrainer? _constrainer;
    private Vector3 _initialScale;

    public CharacterType Type { get; set; }

    /// <summary>The id of the pet whose body this is; empty for other characters.</summary>
    public string Id => IsDestroyed ? "" : Find<PetBase>()?.PetDef?.Id ?? "";

    /// <summary>All that is seen of it.</summary>
    public required Node ModelObject { get; set; }
    public required CharacterAnimatorController AnimationController { get; set; }

    /// <summary>Without one, the character counts as seen.</summary>
    public CharacterVisibility? CharacterVisibility { get; set; }

    /// <summary>What the child picks it up by.</summary>
    public EnvObject? DragEnvObject { get; set; }
    public CharacterPersistentWorldPosition? Persistence { get; set; }
    public bool EnableBehaviorOnStart { get; set; }

    /// <summary>None for a character that does nothing by itself.</summary>
    public CharacterBrain? Brain => Find<CharacterBrain>();

    /// <summary>What it is playing with.</summary>
    public EnvObject? EngagedWithObject { get => field.Exists() ? field : null; set; }

    /// <summary>Who has it now, other than a seat.</summary>
    public PetHold? CurrentHold
    {
        get;
        private set
        {
            field?.Forget();
            field = value;
        }
    }

    /// <summary>A portal is carrying it.</summary>
    public bool BeingTransferred { get; set; }

    /// <summary>Whether its brain decides what it does.</summary>
    public bool IsBehaviorEnabled => Brain is { IsEnabled: true };

    /// <summary>
    /// Nobody carries, holds or directs it, and it does not wait for its first appearance: it may be sent somewhere.
    /// </summary>
    public bool IsFree => Node.IsActive && IsBehaviorEnabled && !BeingTransferred
        && !(Habitat_Environment.S_NewPet && Id == Habitat_Environment.S_TargetPetId);

    public bool IsSeen => CharacterVisibility is not { IsVisible: false };

    /// <summary>On its way to something that has called it.</summary>
    public bool IsAttracted => Brain?.GetAttractedInfo() != null;

    /// <summary>In the hands of the child.</summary>
    public bool IsDragging => DragEnvObject is { IsDragging: true };

    /// <summary>What moves through the map.</summary>
    public Node SceneObject => Node;
    public bool CurrentlyConstrainable { get; set; }
    public bool CurrentlyConstrained => _constrainer != null;
    public ConstrainType ConstrainType => ConstrainType.Pet;
    public Vector3? ConstrainVectorData { get; set; }

    /// <summary>A crayon that is walking stands still to wave.</summary>
    public void CrayonWave()
    {
        WarpAgent();
        ForgetWalk();
        AnimationController.GoToState(AnimNames.Crayon_Wave);
    }

    /// <summary>
    /// Takes it from whoever had it. Only a seat keeps it until it is released. In a task: <c>using var hold = pet.Hold();</c>
    /// </summary>
    /// <param name="owner">outside a task: the hold ends with it, or when it calls <see cref="LetGo"/></param>
    /// <param name="walks">goes where it is sent</param>
    public PetHold Hold(Component? owner = null, bool walks = false)
    {
        var hold = new PetHold(this, owner);
        if (IsDestroyed || CurrentlyConstrained)
            return hold;
        if (EngagedWithObject != owner)
            EngagedWithObject?.Disengage(this, immediate: true);
        CurrentHold = hold;
        Brain?.SetEnabled(false);
        // One that is walking already goes on until it is sent elsewhere.
        if (!walks || !_navigationEnabled)
            SetNavigationEnabled(walks);
        hold.Begin();
        return hold;
    }

    /// <summary>It goes on with its day, unless somebody else has it by now.</summary>
    public void LetGo(Component? owner)
    {
        if (CurrentHold != null && CurrentHold.Owner != owner)
            return;
        CurrentHold = null;
        SetBehaviorEnabled(true);
    }

    /// <summary>Switches thinking and walking together. A character that somebody has cannot be switched on.</summary>
    public void SetBehaviorEnabled(bool enabled)
    {
        if (IsDestroyed || CurrentlyConstrained || enabled && CurrentHold != null)
            return;
        Brain?.SetEnabled(enabled);
        SetNavigationEnabled(enabled);
    }

    public bool IsHeldBy(IConstrainer? holder) => holder != null && _constrainer == holder;

    /// <summary>Does nothing when something else holds it already.</summary>
    public void SetConstrained(IConstrainer holder, Vector3 positionOffset, Vector3 rotationOffset, bool constrainZRotation)
    {
        if (CurrentlyConstrained)
            return;
        (DragEnvObject as PetDrag)?.DeselectPet();
        Find<CompanionPet>()?.SetConstrained(holder);
        SetBehaviorEnabled(false);
        (CurrentHold, _constrainer, CurrentlyConstrainable) = (null, holder, false);
        AnimationController.GoToState(AnimNames.GENERIC_Idle);
        DragEnvObject?.ShadowManager?.Sprite.Node.IsSwitchedOn = false;
        DragEnvObject?.Unsquash();
        SceneObject.FindOrAdd<ParentConstraint>()
            .Follow(holder.SourceTransform, positionOffset, rotationOffset, constrainZRotation, holder.ConstrainScale);
    }

    /// <param name="reset">back to its stored place in the world, if it has one</param>
    public void ReleaseConstrained(bool reset, bool enableBehavior)
    {
        var holder = _constrainer;
        _constrainer = null;
        holder?.ReleaseConstraint(this);
        if (IsDestroyed)
            return;
        Find<CompanionPet>()?.RemoveConstrained();
        if (SceneObject.Find<ParentConstraint>() is { } constraint)
        {
            constraint.Release();
            SceneObject.LocalScale = _initialScale;
        }

        if (reset && Persistence is { HasPosition: true })
        {
            SceneObject.Position = Persistence.LastUpdatedPosition;
            WarpAgent();
        }

        if (enableBehavior)
            SetBehaviorEnabled(true);
        Tween.Wait(SecondsUntilShadow, ShowShadow);
    }

    protected override void OnCreated()
    {
        // Before anything starts, so that the very first state that is asked for is looked up in the right file.
        AnimationController.SetCharacterType(Type);
        _initialScale = SceneObject.LocalScale;
        FindAgent();
    }

    protected override void OnStart()
    {
        // A map may have made it larger and faster since it was created.
        if (!CurrentlyConstrained)
            _initialScale = SceneObject.LocalScale;
        _baseSpeed = Agent?.Speed ?? 0;
        if (EnableBehaviorOnStart)
            SetBehaviorEnabled(true);
        Listen(SignalType.PetDeleted, OnPetDeleted);
    }

    // Its seat becomes free.
    protected override void OnDestroyed() => _constrainer?.ReleaseConstraint(this);

    private void OnPetDeleted(string petId)
    {
        if (petId == Id)
            SceneObject.Destroy();
    }

    private void ShowShadow()
    {
        if (CurrentlyConstrained || DragEnvObject is not { IsDragging: false, ShadowManager: { } shadow })
            return;
        shadow.Node.LocalPosition = Vector3.Zero;
        shadow.Node.IsSwitchedOn = shadow.Sprite.Node.IsSwitchedOn = true;
    }
}
