namespace Pelmora.World;

/// <summary>A pet's wish for an activity, for as long as its bubble shows it.</summary>
public sealed class ActivityRequestInfo(Character character, IRequestBubble bubble, PetActivityType activityType)
{
    public Character Character => character;
    public IRequestBubble Bubble => bubble;
    public PetActivityType ActivityType => activityType;

    /// <summary>Ends the wish when its time is up.</summary>
    public FrameTask? EndCoroutine { get; set; }
}

/// <summary>The thought bubble in which a pet shows its wish.</summary>
public interface IRequestBubble
{
    Node Node { get; }
    float SmoothFactor { set; }
    Action<IRequestBubble>? TouchCallback { set; }

    void Init(Node? target, float baseScale);
    void SetIcon(Picture? sprite, Color color, float scale = 1);
    void SetTouchable(bool isOn);
    void ShowBubble(float delay = 0);
    void HideBubble(float delay = 0);
}
