namespace Pelmora.Frame.Jobs;

/// <summary>A piece of work that may have to wait for other pieces.</summary>
public abstract class Job
{
    private readonly List<Job> _dependencies = [];

    public bool HasDependency => _dependencies.Count > 0;

    /// <summary>Only before the job is queued.</summary>
    public void AddDependency(Job job) => _dependencies.Add(job);
    public void ClearDependency(Job job) => _dependencies.Remove(job);

    /// <summary>Does one step; false asks for another.</summary>
    public abstract bool DoWork();

    /// <summary>Called when the game ends before the job's turn has come.</summary>
    public virtual void Destroy() { }
}

/// <summary>Work that is done in one step.</summary>
public sealed class DelegateJob(Action work) : Job
{
    public override bool DoWork()
    {
        work();
        return true;
    }
}
