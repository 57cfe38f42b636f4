namespace Pelmora.World.Holders;

/// <summary>The base of seats, swings and rides: takes what comes into the trigger on its node, as long as it has room.</summary>
public class Constrainer : Component, IConstrainer, ITriggerEnter, ITriggerExit
{
    private const float CheckSeconds = 0.1f;

    private FrameTask? _checkConstrainablesCoroutine;

    /// <summary>One for each pet or toy that it can hold.</summary>
    public IReadOnlyList<Node> AttachPoints { get; set; } = [];

    /// <summary>Otherwise the first free one is taken.</summary>
    public bool UseRandomAttachPoint { get; set; }
    public Vector3 PositionOffset { get; set; }
    public Vector3 RotationOffset { get; set; }
    public ConstrainType ConstrainType { get; set; }
    public SoundId ConstrainSound { get; set; }

    /// <summary>The attach point of the latest catch.</summary>
    public virtual Node SourceTransform { get => field ?? Node; protected set; }
    public virtual bool ConstrainScale => false;

    /// <summary>What is held at each attach point.</summary>
    protected IConstrainable?[] Constrainables { get; private set; } = [];

    /// <summary>Pets and toys in the trigger that wait for a free place, or for the finger to let go of them.</summary>
    protected List<IConstrainable> CollidingConstrainables { get; } = [];

    public virtual bool CanConstrain(IConstrainable? constrainable) =>
        constrainable is { CurrentlyConstrainable: true } && Fits(constrainable) && Array.Exists(Constrainables, IsGone)
        && Array.IndexOf(Constrainables, constrainable) < 0;

    public virtual void OnTriggerEnter(Collider other)
    {
        if (FindConstrainable(other) is not { } constrainable || TryConstrainObject(constrainable))
            return;
        if (Fits(constrainable) && !CollidingConstrainables.Contains(constrainable)
            && Array.IndexOf(Constrainables, constrainable) < 0)
            CollidingConstrainables.Add(constrainable);
        if (_checkConstrainablesCoroutine is not { Running: true })
            _checkConstrainablesCoroutine = Run(CheckConstrainablesRoutine());
    }

    public virtual void OnTriggerExit(Collider other)
    {
        if (FindConstrainable(other) is { } constrainable)
            CollidingConstrainables.Remove(constrainable);
    }

    public virtual bool TryConstrainObject(IConstrainable constrainable)
    {
        if (!CanConstrain(constrainable) || TryAddConstrainableAtIndex(constrainable) is not (>= 0 and var slot))
            return false;
        SourceTransform = AttachPoints[slot];
        constrainable.SetConstrained(this, PositionOffset, RotationOffset, constrainZRotation: false);
        OnConstrainObject(constrainable);
        return true;
    }

    public virtual void ReleaseConstraint(IConstrainable constrainable)
    {
        for (var slot = 0; slot < Constrainables.Length; slot++)
        {
            if (Constrainables[slot] == constrainable)
                Constrainables[slot] = null;
        }
    }

    /// <summary>After every catch; here a ride begins.</summary>
    protected virtual void OnConstrainObject(IConstrainable constrainable)
    {
        if (!ConstrainSound.IsNone)
            Managers.SoundManager.PlaySound(ConstrainSound, position: Node.Position);
    }

    /// <summary>The slot that it gets; -1 when all are taken.</summary>
    protected virtual int TryAddConstrainableAtIndex(IConstrainable constrainable)
    {
        var start = UseRandomAttachPoint ? Chance.Range(0, Constrainables.Length) : 0;
        for (var tried = 0; tried < Constrainables.Length; tried++)
        {
            var slot = (start + tried) % Constrainables.Length;
            if (!IsGone(Constrainables[slot]))
                continue;
            Constrainables[slot] = constrainable;
            return slot;
        }

        return -1;
    }

    protected override void OnCreated() => Constrainables = new IConstrainable?[AttachPoints.Count];

    protected override void OnDisabled()
    {
        CollidingConstrainables.Clear();
        foreach (var held in Constrainables.ToArray())
        {
            if (!IsGone(held))
                held!.ReleaseConstrained(reset: true, enableBehavior: true);
        }
    }

    /// <summary>A pet that was deleted leaves its seat free.</summary>
    private static bool IsGone(IConstrainable? constrainable) => constrainable is null or Component { IsDestroyed: true };

    /// <summary>
    /// Only the body by which a pet is carried is the pet: not its thought bubble, nor the space in which it greets.
    /// </summary>
    private static IConstrainable? FindConstrainable(Collider collider) =>
        collider.Node.FindInParents<IConstrainable>() is var found && found is Character { DragEnvObject: { } body }
        && body.Collider != collider ? null : found;

    private bool Fits(IConstrainable constrainable) => (ConstrainType & constrainable.ConstrainType) != 0;

    private IEnumerator<Step> CheckConstrainablesRoutine()
    {
        while (CollidingConstrainables.Count > 0)
        {
            foreach (var waiting in CollidingConstrainables.ToArray())
            {
                if (IsGone(waiting) || TryConstrainObject(waiting))
                    CollidingConstrainables.Remove(waiting);
            }

            yield return Step.Seconds(CheckSeconds);
        }
    }
}
