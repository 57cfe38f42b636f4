using System.Diagnostics.CodeAnalysis;

namespace Pelmora.World.Objects;

public enum EnvObjSize
{
    None,
    Small,
    Med,
    Large,
}

/// <summary>
/// The base of all that is carried, thrown, stacked or played with in a map. One of a scene joins the map by itself.
/// </summary>
public partial class EnvObject : Component
{
    /// <summary>Several pets may play with it, each for its own time.</summary>
    private readonly Dictionary<Character, KivTween.Set> _disengageWaitAnims = [];
    private List<DragIntercept> _myIntercepts = [];
    private SpawnSet? _spawnSet;

    /// <summary>What a finger takes it by, on the layer "EnvObject".</summary>
    public Collider? Collider { get; set; }
    public bool Movable { get; set; }

    /// <summary>What moves, when that is not its own node.</summary>
    public Node? MoveTargetOverride { get; set; }
    public EnvObjSize Size { get; set; }
    public ShadowComponent? ShadowManager { get; set; }

    /// <summary>
    /// Is destroyed together with this. When none is named: the nearest parent with an <see cref="EnvObjectContainer"/>, or else
    /// what moves.
    /// </summary>
    public Node Container { get => field ?? Node.FindInParents<EnvObjectContainer>()?.Node ?? MoveTarget; set; }

    /// <summary>A pet that plays with it leaves by itself, after a time between the two.</summary>
    public bool AllowPetDisengage { get; set; }
    public float MinDisengageTime { get; set; }
    public float MaxDisengageTime { get; set; }

    /// <summary>The node that is carried and placed. Its origin is the foot of the thing.</summary>
    public Node MoveTarget => MoveTargetOverride ?? Node;

    /// <summary>What every squash returns to: the scale that it had when it joined the map.</summary>
    public Vector3 RestScale { get; private set; } = Vector3.One;

    /// <summary>None until it is initialised.</summary>
    public EnvironmentMap? Map { get; private set; }

    [MemberNotNullWhen(true, nameof(Map))]
    public bool Initialized => Map != null;

    /// <summary>Half its size.</summary>
    public Vector3 ColliderExtents { get; private set; }

    public bool IsDragging { get; private set; }

    /// <summary>Its flight and landing. Picking the thing up brings that to its end at once.</summary>
    public KivTween.Set? DropAnimation { get; set; }

    /// <summary>It has been let go of, and its flight has yet to begin.</summary>
    public bool IsAboutToFall { get; set; }
    public bool IsFalling => IsAboutToFall || DropAnimation is { Active: true };

    /// <summary>Where its latest fall ends.</summary>
    public Vector3 Landing { get; set; }

    /// <summary>How far it was behind the finger last; it is thrown by that.</summary>
    public Vector3 DragVelocity { get; set => field = new(Math.Clamp(value.X, -3, 3), MathF.Min(value.Y, 2), value.Z); }

    public HabitatStackable? StackComponent { get; private set; }
    public bool Stackable => StackComponent != null;

    /// <summary>It is carried, and waits above a pile.</summary>
    public bool SnappedToStack { get; set; }
    public bool StackTargeted => StackComponent?.Target != null;

    public DragIntercept? InterceptedBy { get => field.Exists() ? field : null; private set; }
    public bool IsIntercepted => InterceptedBy != null;

    /// <summary>What one of its own intercepts holds, or the pet that plays with it.</summary>
    public EnvObject? MyInterceptedObject { get; set; }

    public bool BelongsToSpawnSet => _spawnSet != null;
    public string SpawnerSource => _spawnSet?.Name ?? "";
    public bool IsPet => this is PetDrag;

    /// <summary>Whether pets can play with it.</summary>
    public virtual bool Engageable => false;

    protected IReadOnlyList<DragIntercept> MyIntercepts => _myIntercepts;

    public static string FindEnvObjectContainerId(Node container) => container.Find<EnvObjectContainer>()?.ID ?? container.Name;

    public virtual void Initialize(EnvironmentMap map)
    {
        if (!Initialized)
            RestScale = MoveTarget.LocalScale;
        Map?.RemoveEnvObject(this);
        Map = map;
        ShadowManager?.Initialize();
        if (SpriteOrderManager)
            LoadSprites();
        // A thing that is switched off, such as a pet that is yet to arrive, takes up no room.
        if (Collider is { IsRunning: true })
            ColliderExtents = Collider.Bounds.Size / 2;
        else if (Collider is BoxCollider box)
            ColliderExtents = new Bounds(box.Center, box.Size).Transformed(box.Node.WorldMatrix).Size / 2;
        StackComponent = Node.FindInChildren<HabitatStackable>();
        StackComponent?.Initialize();
        _myIntercepts = Node.FindAll<DragIntercept>();
        SetSpriteOrder();
        ShadowManager?.UpdateShadow(loose: false);
        map.RegisterEnvObject(this);
    }

    public virtual void Terminate()
    {
        Map?.RemoveEnvObject(this);
        foreach (var wait in _disengageWaitAnims.Values)
            wait.Kill();
        _disengageWaitAnims.Clear();
        DropAnimation?.Kill();
    }

    public virtual void StartDrag(Vector2 position)
    {
        IsDragging = true;
        Signal.Send(SignalType.EnvObjectDragBegan, this);
    }

    public virtual void Drag(Vector2 position, Vector2 delta) { }

    public virtual void EndDrag(Vector2 position)
    {
        IsDragging = false;
        Signal.Send(SignalType.EnvObjectDragEnded, this);
    }

    /// <summary>It has come to rest after a fall.</summary>
    public virtual void EndDrop()
    {
        if (!IsDestroyed)
            Find<InvestigateComponent>()?.TriggerInvestigate(MoveTarget, null);
    }

    /// <summary>A pet begins to play with it, and does nothing else meanwhile.</summary>
    /// <param name="immediate">it was put there, and has not walked</param>
    public virtual void Engage(Character character, bool immediate)
    {
        character.Hold(this);
        character.EngagedWithObject = this;
        if (!immediate)
            MyInterceptedObject = character.DragEnvObject;
        if (!AllowPetDisengage)
            return;
        KillDisengageWait(character);
        _disengageWaitAnims[character] = Tween.Wait(Chance.Range(MinDisengageTime, MaxDisengageTime), () =>
        {
            _disengageWaitAnims.Remove(character);
            if (character.Exists())
                Disengage(character, immediate: false);
        }, "Disengage Wait");
    }

    /// <summary>An override lets the pet climb off first, and then calls <see cref="FinishDisengage"/>.</summary>
    /// <param name="immediate">the next holder pulls the pet off, such as the child's hand</param>
    public virtual void Disengage(Character character, bool immediate, Action? endAction = null) =>
        FinishDisengage(character, immediate, endAction);

    public virtual void FinishDisengage(Character character, bool immediate, Action? endAction = null)
    {
        character.EngagedWithObject = null;
        KillDisengageWait(character);
        character.DragEnvObject?.LeaveIntercept();
        MyInterceptedObject = null;
        if (!immediate)
            character.LetGo(this);
        endAction?.Invoke();
    }

    /// <summary>
    /// A kind with a state of its own reads here what it has put into <see cref="HabitatObjectData.StateData"/>.
    /// </summary>
    public virtual void ApplySpawnSettings(string settings) { }

    public virtual HabitatObjectData GenerateObjectData() =>
        new(FindEnvObjectContainerId(Container), MoveTarget.LocalPosition, MoveTarget.LocalAngles, "",
            BelongsToSpawnSet, SpawnerSource);

    public void SetObjectPosition(Vector3 position)
    {
        MoveTarget.Position = position;
        SetSpriteOrder();
    }

    /// <summary>
    /// To be called by whatever catches it in its fall; otherwise it would stay as flat or tall as it is at that moment.
    /// </summary>
    public void Unsquash()
    {
        if (IsFalling)
            MoveTarget.LocalScale = RestScale;
    }

    public void SetShadowPosition(Vector3 position) => ShadowManager?.SetShadow(position);
    public void Setintercepted(DragIntercept? intercept) => InterceptedBy = intercept;
    public void SetSpawner(SpawnSet? set) => _spawnSet = set;
    public string GetStackID(string stackTag) =>
        Initialized ? Map.GetStackId(stackTag) : throw new InvalidOperationException($"{this} is in no map yet.");
    public void EnableColliders() => SwitchColliders(true);
    public void DisableColliders() => SwitchColliders(false);

    /// <summary>An intercept that holds something else by now keeps that, such as a chest its pearl.</summary>
    public void LeaveIntercept()
    {
        if (InterceptedBy is { } intercept && (intercept.Load ?? this) == this)
            intercept.ReleaseObject();
        InterceptedBy = null;
    }

    public void RemoveFromScene()
    {
        _spawnSet?.RemoveObject(this, destroy: false);
        Container.Destroy();
        Terminate();
    }

    /// <summary>Logs the pieces that are linked above it.</summary>
    public void PrintStack()
    {
        static string Name(HabitatStackable? piece) => piece?.Obj.MoveTarget.Name ?? "none";
        var text = $"Stack From: {Node.Name}\nStack according to Stack Components: ";
        for (var (level, piece) = (0, StackComponent); piece != null && level < 10; level++, piece = piece.Hat)
            text += $"\n{level}: Obj - {Name(piece)} Hat - {Name(piece.Hat)}, Boot - {Name(piece.Boot)}";
        Log.Message(text);
    }

    protected override void OnStart()
    {
        if (!Initialized)
            Run(InitializeSelfRoutine());
    }

    // A district takes its toys along when it goes.
    protected override void OnDestroyed()
    {
        Map?.RemoveEnvObject(this);
        _spawnSet?.RemoveObject(this, destroy: false);
        LeaveIntercept();
        if (IsDragging)
            Signal.Send(SignalType.EnvObjectDragEnded, this);
    }

    private IEnumerator<Step> InitializeSelfRoutine()
    {
        yield return Step.Until(() => Initialized || EnvironmentMap.Current is { Initialized: true });
        if (!Initialized)
            Initialize(EnvironmentMap.Current!);
    }

    private void KillDisengageWait(Character character)
    {
        if (_disengageWaitAnims.Remove(character, out var wait))
            wait.Kill();
    }

    private void SwitchColliders(bool isOn)
    {
        Collider?.Enabled = isOn;
        StackComponent?.StackCollider.Enabled = isOn;
        foreach (var intercept in _myIntercepts)
            intercept.ToggleCollider(isOn);
    }
}
