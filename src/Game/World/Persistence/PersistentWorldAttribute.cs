namespace Pelmora.World.Persistence;

/// <summary>
/// The base of all that keeps one value of a thing in the world, so that it is as the child left it. Elsewhere it keeps nothing.
/// </summary>
public abstract class PersistentWorldAttribute : Component
{
    private FrameTask? _updating;

    /// <summary>The key of the value. Places and turns share their keys, so no two of them may have the same.</summary>
    public virtual string Id { get; set; } = "";

    /// <summary>Otherwise the value lasts until the game ends.</summary>
    public bool PersistToDisk { get; set; }

    /// <summary>None outside the world.</summary>
    protected WorldSaveFile? WorldSaveFile { get; private set; }

    protected override void OnStart()
    {
        if (!Managers.LocationManager.SceneLoaded("World"))
            return;
        if (Id.Length == 0)
        {
            Log.Error($"{this} has no id, and is not remembered.");
            return;
        }

        WorldSaveFile = PersistToDisk ? Managers.SaveManager.WorldSave : Managers.SaveManager.WorldMemory;
        _updating = Run(SlowUpdateRoutine());
    }

    protected override void OnEnabled()
    {
        if (_updating is { Running: false })
            _updating = Run(SlowUpdateRoutine());
    }

    /// <summary>A paused game may be ended, so the value is kept now.</summary>
    protected override void OnPaused(bool isPaused)
    {
        if (isPaused && _updating is { Running: true })
            SlowUpdate();
    }

    /// <summary>At the start and then once a second, in the world only.</summary>
    protected virtual void SlowUpdate() { }

    /// <summary>The stored value; one that is not known yet is stored as it is now.</summary>
    protected Vector3 RestoreVector(Vector3 now)
    {
        if (WorldSaveFile?.HasVectorEntryForId(Id) == false)
            WorldSaveFile.AddWorldVectorEntry(Id, now);
        return WorldSaveFile?.GetWorldVectorForId(Id) ?? now;
    }

    /// <summary>The same for one of several choices, of which there may be fewer than when it was stored.</summary>
    protected int RestoreChoice(int now, int choices)
    {
        if (WorldSaveFile?.HasIntEntryForId(Id) == false)
            WorldSaveFile.AddWorldIntEntry(Id, now);
        return choices == 0 ? now : ((WorldSaveFile?.GetWorldIntForId(Id) ?? now) % choices + choices) % choices;
    }

    /// <summary>Shows for a moment that the thing has changed.</summary>
    protected Node ShowEffect(Template effect, Vector3 offset)
    {
        var shown = effect.Spawn(Node, Node.ToLocal(Node.Position + offset));
        shown.IsSwitchedOn = true;
        Tween.Wait(0.5f, shown.Destroy);
        return shown;
    }

    private IEnumerator<Step> SlowUpdateRoutine()
    {
        while (true)
        {
            SlowUpdate();
            yield return Step.Seconds(1);
        }
    }
}
