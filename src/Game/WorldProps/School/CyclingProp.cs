namespace Pelmora.WorldProps.School;

/// <summary>The base of things that show the next of their looks at each touch, and are found so at the next visit.</summary>
public abstract class CyclingProp : PersistentWorldAttribute
{
    private int _shown;

    /// <summary>The world remembers it by the id of this.</summary>
    public required EnvObjectContainer Container { get; set; }

    protected abstract int LookCount { get; }

    public virtual void OnTouch()
    {
        Show(_shown = (_shown + 1) % LookCount);
        WorldSaveFile?.UpdateWorldIntEntry(Id, _shown);
    }

    protected abstract void Show(int look);

    protected override void OnStart()
    {
        Id = Container.ID;
        base.OnStart();
        Show(_shown = RestoreChoice(_shown, LookCount));
    }
}
