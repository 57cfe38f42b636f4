using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Running;

/// <summary>
/// Work that is spread over frames, written as straight code. It belongs to a component and ends silently when that
/// component's node is switched off or destroyed.
/// </summary>
public sealed class FrameTask
{
    private readonly Component _owner;
    private readonly Stack<IEnumerator<Step>> _steps = new(2);
    private List<FrameTask>? _waiting;
    private Step _wait;
    private double _until;
    private long _startedAt;
    private bool _isAdvancing;

    internal FrameTask(Component owner, IEnumerator<Step> steps)
    {
        _owner = owner;
        _steps.Push(steps);
        Running = true;
    }

    /// <summary>True until the last step has been played or the task was stopped.</summary>
    public bool Running { get; private set; }

    internal Component Owner => _owner;

    public void Stop()
    {
        if (!Running)
            return;

        Running = false;
        // An enumerator that is in the middle of its own step cannot be disposed; it is when that step returns.
        if (!_isAdvancing)
            DisposeSteps();
        WakeWaiting();
    }

    /// <summary>Tasks that wait for this one will not go on when it ends.</summary>
    internal void ForgetWaiting() => _waiting = null;

    /// <summary>Plays on up to the next wait that is not over yet.</summary>
    internal void Advance()
    {
        if (!Running || _isAdvancing)
            return;

        _isAdvancing = true;
        try
        {
            while (Running && _steps.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    _steps.Pop().Dispose();
                    continue;
                }

                if (!Running || Begins(steps.Current))
                    break;
            }
        }
        catch (Exception exception)
        {
            Stop();
            App.Current.Fail(_owner, exception);
        }
        finally
        {
            _isAdvancing = false;
        }

        if (Running && _steps.Count > 0)
            return;

        DisposeSteps();
        if (!Running)
            return;
        Running = false;
        WakeWaiting();
    }

    /// <summary>True when what the task waits for has come in this stage.</summary>
    internal bool IsDue(Stage stage, Clock clock) => (_wait.Kind, stage) switch
    {
        (Step.Wait.Frames, Stage.Tasks) => clock.Frame >= _until,
        (Step.Wait.Seconds, Stage.Tasks) => clock.Seconds >= _until && clock.Frame > _startedAt,
        (Step.Wait.UnscaledSeconds, Stage.Tasks) => clock.UnscaledSeconds >= _until && clock.Frame > _startedAt,
        (Step.Wait.Condition, Stage.Tasks) => clock.Frame > _startedAt && ((Func<bool>)_wait.On!)(),
        (Step.Wait.EndOfFrame, Stage.EndOfFrame) => true,
        _ => false,
    };

    /// <summary>Takes up a wait; false when there is nothing to wait for.</summary>
    private bool Begins(Step wait)
    {
        // A sum of sixtieths falls short of a whole second by a hair.
        const double Hair = 1e-6;
        var clock = App.Current.Clock;
        _wait = wait;
        _startedAt = clock.Frame;
        switch (wait.Kind)
        {
            case Step.Wait.Frames:
                _until = clock.Frame + Math.Max(1, wait.Amount);
                return true;
            case Step.Wait.Seconds:
                _until = clock.Seconds + wait.Amount - Hair;
                return true;
            case Step.Wait.UnscaledSeconds:
                _until = clock.UnscaledSeconds + wait.Amount - Hair;
                return true;
            case Step.Wait.Condition:
                return !((Func<bool>)wait.On!)();
            case Step.Wait.Task:
                return WaitsFor((FrameTask)wait.On!);
            case Step.Wait.Tasks:
                return WaitsForNext();
            case Step.Wait.Nested:
                _steps.Push((IEnumerator<Step>)wait.On!);
                return false;
            default:
                return true;
        }
    }

    private bool WaitsFor(FrameTask other)
    {
        if (!other.Running)
            return false;
        (other._waiting ??= []).Add(this);
        return true;
    }

    private bool WaitsForNext()
    {
        foreach (var other in (FrameTask[])_wait.On!)
        {
            if (WaitsFor(other))
                return true;
        }

        return false;
    }

    private void WakeWaiting()
    {
        if (_waiting == null)
            return;

        var waiting = _waiting;
        _waiting = null;
        foreach (var task in waiting)
        {
            if (!task.Running || task._wait.Kind == Step.Wait.Tasks && task.WaitsForNext())
                continue;
            task.Advance();
        }
    }

    private void DisposeSteps()
    {
        _owner.Tasks?.Remove(this);
        while (_steps.TryPop(out var steps))
            steps.Dispose();
    }
}
