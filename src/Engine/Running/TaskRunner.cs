using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Running;

/// <summary>Resumes the frame-stepped tasks of all components, in the order in which they were started.</summary>
internal sealed class TaskRunner
{
    private readonly List<FrameTask> _tasks = [];
    private bool _hasEnded;

    public TaskRunner()
    {
        var app = App.Current;
        app.During(Stage.Tasks, () => Resume(Stage.Tasks));
        app.During(Stage.EndOfFrame, () => Resume(Stage.EndOfFrame));
    }

    public FrameTask Start(Component owner, IEnumerator<Step> steps)
    {
        var task = new FrameTask(owner, steps);
        if (!owner.Node.IsActive)
        {
            Log.Warning($"{owner.Node.Path}/{owner.GetType().Name} is switched off, so its task does not start.");
            task.Stop();
            return task;
        }

        // It takes its place before it runs: what it starts itself comes after it.
        _tasks.Add(task);
        (owner.Tasks ??= []).Add(task);
        task.Advance();
        return task;
    }

    /// <summary>For the end of the game. Tasks that wait for others do not go on when those are stopped.</summary>
    public void StopAll()
    {
        var tasks = _tasks.ToArray();
        Array.ForEach(tasks, static task => task.ForgetWaiting());
        Array.ForEach(tasks, static task => task.Stop());
    }

    private void Resume(Stage stage)
    {
        var clock = App.Current.Clock;
        var count = _tasks.Count;
        for (var i = 0; i < count; i++)
        {
            var task = _tasks[i];
            if (task.Running && IsDue(task, stage, clock))
                task.Advance();
            _hasEnded |= !task.Running;
        }

        if (!_hasEnded || stage != Stage.EndOfFrame)
            return;
        _tasks.RemoveAll(static task => !task.Running);
        _hasEnded = false;
    }

    private static bool IsDue(FrameTask task, Stage stage, Clock clock)
    {
        try
        {
            return task.IsDue(stage, clock);
        }
        catch (Exception exception)
        {
            task.Stop();
            App.Current.Fail(task.Owner, exception);
            return false;
        }
    }
}
