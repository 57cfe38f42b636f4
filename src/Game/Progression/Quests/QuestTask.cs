using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Quests;

/// <summary>A task on the panel of its quest: its picture, and what shows how far it is.</summary>
public sealed class QuestTask : Component
{
    private const float FullSize = 100;

    private bool _isOpen;

    /// <summary>The task's own id; empty on panels that the quest does not need.</summary>
    public string ID { get; set; } = "";
    public Picture? Icon { get; set; }

    /// <summary>Plays "hop" and "refuse".</summary>
    public required ClipPlayer Moves { get; set; }

    /// <summary>Shows the icon.</summary>
    public required Image Picture { get; set; }

    /// <summary>They pop up when the task is done; their usual size is 100.</summary>
    public IReadOnlyList<Node> ObjectsToAnimate { get; set; } = [];
    public IReadOnlyList<Node> ObjectsActiveOnComplete { get; set; } = [];
    public IReadOnlyList<Node> ObjectsDeactivatedOnComplete { get; set; } = [];
    public IReadOnlyList<Node> ObjectsActiveOnStarted { get; set; } = [];
    public IReadOnlyList<Node> RewardEffects { get; set; } = [];

    /// <summary>Tells what there is to do.</summary>
    public SoundId IntroAudio { get; set; } = "Quests_Look_New_Quest";
    public SoundId RewardAudio { get; set; } = "Quests_Great_Job";

    /// <summary>What there is to do, in a few words.</summary>
    [NamesText] public string Words { get; set; } = "quest-new-sticker";

    public void SetStarted()
    {
        _isOpen = true;
        Switch(ObjectsActiveOnStarted, true);
    }

    public void SetComplete()
    {
        _isOpen = true;
        Switch(ObjectsActiveOnComplete, true);
        Switch(ObjectsDeactivatedOnComplete, false);
    }

    public void SetEffectsActive(bool isActive) => Switch(RewardEffects, isActive);

    public void Reward()
    {
        Managers.SoundManager.PlaySound("Quest_Modal_Complete_Daily_Challenge");
        var reward = Tween.CreateSet("quest_reward");
        for (var i = 0; i < ObjectsToAnimate.Count; i++)
        {
            var thing = ObjectsToAnimate[i];
            thing.LocalScale = Vector3.Zero;
            var track = reward.AddTrack(i);
            track.AddScaleTo(thing, FullSize * 1.2f, 0.2f, EaseType.EaseInBack);
            track.AddScaleTo(thing, FullSize, 0.2f, EaseType.EaseOutBack, () => thing.LocalScale = new(FullSize));
        }

        reward.AddTrack(ObjectsToAnimate.Count).AddWait(0.25f, () => SetEffectsActive(true));
        reward.Play();
    }

    /// <summary>Children tap the picture before they see the button below it.</summary>
    public void Answer()
    {
        Moves.Play(_isOpen ? "hop" : "refuse");
        Managers.SoundManager.PlaySound(_isOpen ? "Quest_Search_And_Find_Collect_Bubble" : "General_Locked_Activity");
    }

    protected override void OnCreated() => Picture.Picture = Icon;

    private static void Switch(IReadOnlyList<Node> things, bool isOn)
    {
        foreach (var thing in things)
            thing.IsSwitchedOn = isOn;
    }
}
