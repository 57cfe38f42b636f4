namespace Pelmora.World.Persistence;

/// <summary>Keeps where a thing stands.</summary>
public class PersistentWorldPosition : PersistentWorldAttribute
{
    private bool _initialized;

    /// <summary>Where it stood when it was last stored; of no use before <see cref="HasPosition"/>.</summary>
    public Vector3 LastUpdatedPosition { get; private set; }
    public bool HasPosition { get; private set; }

    /// <summary>Switch it off for a thing that was put somewhere on purpose before its start.</summary>
    public bool GoesBackAtStart { get; set; } = true;

    protected virtual bool ShouldUpdatePosition => true;
    protected virtual Node Subject => Node;

    protected override void OnStart()
    {
        base.OnStart();
        // What was stored outside every district would never be seen again.
        if (WorldSaveFile != null && RestoreVector(Subject.Position) is var stored && GoesBackAtStart
            && WorldEnvironment.S_World_Environment?.IsInADistrict(stored) != false)
        {
            Subject.Position = stored;
            if (Subject.Find<FloorWalker>() is { IsRunning: true } walker)
                walker.Warp(Subject.Position);
        }

        _initialized = true;
    }

    protected override void SlowUpdate()
    {
        if (!_initialized || !Enabled || !ShouldUpdatePosition)
            return;
        (LastUpdatedPosition, HasPosition) = (Subject.Position, true);
        WorldSaveFile?.UpdateWorldVectorEntry(Id, LastUpdatedPosition);
    }
}

/// <summary>Keeps where a toy was put down: not where it is carried, flies or rides.</summary>
public sealed class PersistentWorldPositionEnvObj : PersistentWorldPosition
{
    public required EnvObject EnvObj { get; set; }

    /// <summary>
    /// The id of its template unless it is given another. Where there are several copies, each needs an id of its own.
    /// </summary>
    public override string Id { get =>
        base.Id.Length > 0 ? base.Id : Node.FindInParents<EnvObjectContainer>()?.ID ?? ""; set => base.Id = value; }

    protected override bool ShouldUpdatePosition =>
        EnvObj is { IsDragging: false, IsFalling: false } and not IConstrainable { CurrentlyConstrained: true };
    protected override Node Subject => EnvObj.MoveTarget;

    protected override void OnPaused(bool isPaused)
    {
        base.OnPaused(isPaused);
        // The game may be ended before the toy has landed.
        if (isPaused && EnvObj is { IsDragging: false, IsFalling: true } && EnvObj.Landing != default)
            WorldSaveFile?.UpdateWorldVectorEntry(Id, EnvObj.Landing);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!EnvObj.Initialized)
            return;
        EnvObj.SetSpriteOrder();
        EnvObj.ShadowManager?.UpdateShadow(loose: false);
    }
}

/// <summary>Keeps where a pet is, by its id.</summary>
public sealed class CharacterPersistentWorldPosition : PersistentWorldPosition
{
    public required Character Character { get; set; }

    public override string Id => Character.Id;

    protected override Node Subject => Character.Node;

    protected override bool ShouldUpdatePosition =>
        Character is { BeingTransferred: false, CurrentlyConstrained: false, DragEnvObject: null
            or { IsDragging: false, IsFalling: false } };

    protected override void OnStart()
    {
        // The pet that the child arrives with is placed by the map.
        if (Id.Length > 0 && Id != Habitat_Environment.S_TargetPetId)
            base.OnStart();
    }
}

/// <summary>Keeps how a thing is turned.</summary>
public sealed class PersistentWorldRotation : PersistentWorldAttribute
{
    private bool _initialized;

    protected override void OnStart()
    {
        base.OnStart();
        if (WorldSaveFile != null)
            Node.WorldAngles = RestoreVector(Node.WorldAngles);
        _initialized = true;
    }

    protected override void SlowUpdate()
    {
        if (_initialized)
            WorldSaveFile?.UpdateWorldVectorEntry(Id, Node.WorldAngles);
    }
}
