namespace Pelmora.Progression.Quests;

/// <summary>A place in the world where a quest can hide something.</summary>
public sealed class QuestWorldPosition : Component
{
    private Node? _findObject;
    private FrameTask? _attention;
    private bool _isClicked;

    /// <summary>By this name quests know it.</summary>
    public string ID { get; set; } = "";

    /// <summary>What is touched to find it; that of the same node when none is given.</summary>
    public Collider? Collider { get; set; }

    /// <summary>Plays as soon as it is switched on.</summary>
    public required Node Burst { get; set; }

    // Those of the task for which something is hidden here.
    public string QuestID { get; private set; } = "";
    public string TaskID { get; private set; } = "";

    public void Setup(Template findObjectPrefab, string questID, string taskID)
    {
        Clear();
        (QuestID, TaskID, _isClicked) = (questID, taskID, false);
        Collider?.Enabled = true;
        _findObject = findObjectPrefab.Spawn(Node);
        (_findObject.LocalPosition, _findObject.LocalScale) = (Vector3.Zero, Vector3.One);
        _attention = Run(KeepAttention());
    }

    public void Clear()
    {
        if (_findObject.Exists())
            _findObject.Destroy();
        _findObject = null;
        _attention?.Stop();
        Collider?.Enabled = false;
    }

    public void OnClick()
    {
        if (_isClicked || _findObject == null)
            return;
        _isClicked = true;
        // Nothing on the screen may count what is found, but it was found all the same.
        Managers.SoundManager.PlaySound("Quest_Search_And_Find_Item_Collecting");
        Burst.IsSwitchedOn = false;
        Burst.IsSwitchedOn = true;
        Signal.Send(SignalType.QuestObjectFound, this);
        Clear();
    }

    protected override void OnCreated()
    {
        Collider ??= Find<Collider>();
        Clear();
        Managers.GetManager<QuestManager>()?.AddWorldPosition(this);
    }

    /// <summary>Nothing leads the child away while it has before its eyes what it searches for.</summary>
    private IEnumerator<Step> KeepAttention()
    {
        while (true)
        {
            yield return Step.Until(IsInView);
            using var hints = WorldEnvironment.S_World_Environment?.HideHints();
            yield return Step.Until(() => !IsInView());
        }
    }

    private bool IsInView() => WorldEnvironment.S_Env_Camera is { } camera && camera.Sees(new(Node.Position, Vector3.Zero));
}
