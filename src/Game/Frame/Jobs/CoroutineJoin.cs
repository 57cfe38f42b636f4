namespace Pelmora.Frame.Jobs;

/// <summary>Plays several tasks of one component side by side, and waits for all of them.</summary>
public sealed class CoroutineJoin(Component owner)
{
    private readonly List<FrameTask> _subTasks = [];

    public void StartSubtask(IEnumerator<Step> task) => _subTasks.Add(owner.Run(task));

    /// <summary>Ends in the frame in which the last of them ends.</summary>
    public FrameTask WaitForAll()
    {
        return owner.Run(Wait());

        IEnumerator<Step> Wait()
        {
            yield return Step.AfterAll([.. _subTasks]);
        }
    }
}
