/*
 * Shows how far a quest has come as a row of ticks, switching the nodes of each tick by the index
 * of its task. A finished task gets its tick at once, or after a short show when an animator is
 * given.
 */
namespace Pelmora.Progression.Quests;

/// <summary>A row of ticks, one for each task.</summary>
public sealed class TaskTracker
{
    public required Node Tracker { get; set; }
    public required IReadOnlyList<TrackedTask> Tasks { get; set; }

    public void SetActive(bool isActive) => Tracker.IsSwitchedOn = isActive;

    public void SetTaskAvailable(int task)
    {
        // An index past the last tick is passed over, so a quest may have more tasks than the row.
        if (task < Tasks.Count)
            Tasks[task].Available.IsSwitchedOn = true;
    }

    /// <param name="animator">draws the tick before the child's eyes</param>
    public void SetTaskComplete(int task, Component? animator = null)
    {
        if (task >= Tasks.Count)
            return;
        var tick = Tasks[task];
        if (animator == null)
        {
            (tick.Complete.IsSwitchedOn, tick.Available.IsSwitchedOn) = (true, false);
            return;
        }

        tick.Available.IsSwitchedOn = tick.Effect.IsSwitchedOn = true;
        Managers.SoundManager.PlaySound("Quest_Modal_Complete_Checking_Circle");
        // The wait runs on the animator's tweens, and the tick follows the effect and the sound by
        // 1.5 seconds.
        animator.Tween.Wait(1.5f, () => tick.Complete.IsSwitchedOn = true, "animate_task");
    }
}

/// <summary>A tick and what it looks like.</summary>
public sealed class TrackedTask
{
    public required Node Available { get; set; }
    public required Node Complete { get; set; }
    public required Node Effect { get; set; }
}
