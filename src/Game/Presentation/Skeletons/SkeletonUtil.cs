using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Skeletons;

/// <summary>Plays the movements of a flat figure by their names and tells when one has ended.</summary>
public sealed class SkeletonUtil : Component
{
    private readonly Dictionary<string, Action> _eventActions = [];
    private string _defaultAnimation = "";
    private Action? _endAction;

    /// <summary>The one on the same node when none is named.</summary>
    public Skeleton? Animation { get; set; }

    public string Name => Animation?.Node.Name ?? "";

    /// <summary>Plays a movement, from its start when it is playing already.</summary>
    /// <param name="end">runs once, when the movement next comes to its end; a later call takes its place</param>
    public void PlayAnimation(string name, bool loop, Action? end = null, float timeScale = 1)
    {
        _endAction = end;
        if (Animation is not { } skeleton)
            return;
        (skeleton.Loops, skeleton.TimeScale) = (loop, timeScale);
        if (skeleton.Current() is { } entry && entry.Animation == name)
            (entry.TrackTime, entry.Loops) = (0, loop);
        else
            skeleton.Animation = name;
    }

    public void Loop(bool loop) => Animation?.Loops = loop;

    public void SetSpeed(float speed) => Animation?.TimeScale = speed;

    /// <summary>Goes back to what the figure did at first.</summary>
    public void Reset()
    {
        _endAction = null;
        Animation?.Reset();
        Animation?.Animation = _defaultAnimation;
    }

    public void SetDepth(int depth) => Animation?.Node.FindInChildren<Drawable>(evenInactive: true)?.Order = depth;

    public int GetDepth() => Animation?.Node.FindInChildren<Drawable>(evenInactive: true)?.Order ?? 0;

    public void SetLayer(int layer) => Animation?.Node.SetLayerOfAll(layer);

    /// <summary>Hangs the figure on another node, right in its place.</summary>
    public void ParentToObject(Node parent)
    {
        if (Animation?.Node is not { } node)
            return;
        node.SetParent(parent, keepWorldPlace: false);
        node.LocalPosition = Vector3.Zero;
    }

    /// <summary>Keeps what <see cref="AnimationActionEvent"/> does at an event of this name.</summary>
    public void ActionOnEvent(string happened, Action action) => _eventActions[happened] = action;

    /// <summary>For whoever wants the kept actions done: it is to be added to the events of the figure.</summary>
    public void AnimationActionEvent(string happened) => _eventActions.GetValueOrDefault(happened)?.Invoke();

    protected override void OnCreated()
    {
        Animation ??= Find<Skeleton>();
        if (Animation is not { } skeleton)
        {
            Log.Error($"{this}: the skeletal animation is missing.");
            return;
        }

        _defaultAnimation = skeleton.Animation;
        Listen(skeleton.Completed, AnimationEndEvent);
    }

    private void AnimationEndEvent(SkeletonEntry entry)
    {
        if (_endAction is not { } end)
            return;
        Log.Message($"Animation Ended {entry.Animation}");
        _endAction = null;
        end();
    }
}
