namespace Pelmora.Progression.Quests;

/// <summary>The slots for what is to be found in one task.</summary>
public sealed class ProgressIcons
{
    public required string TaskID { get; set; }

    /// <summary>They ask for what is to be found.</summary>
    public required SoundId Words { get; set; }

    /// <summary>What is looked for, on the folded bubble.</summary>
    public required Node TaskIcon { get; set; }

    /// <summary>Holds the slots.</summary>
    public required Node GameObject { get; set; }

    /// <summary>What lies in the slots once it is found, in order.</summary>
    public required IReadOnlyList<Node> CompleteIcons { get; set; }

    /// <summary>One for each slot.</summary>
    [OneForEach(nameof(CompleteIcons))] public required IReadOnlyList<Node> FoundEffects { get; set; }

    public int IconCount => CompleteIcons.Count;

    public void SetActive(bool isActive) => GameObject.IsSwitchedOn = isActive;
    public void Setup(bool isCurrent) => TaskIcon.IsSwitchedOn = isCurrent;
    public Node? GetIcon(int position) => position >= 0 && position < IconCount ? CompleteIcons[position] : null;

    /// <param name="animate">with a burst for the one that was found last</param>
    public void SetProgress(int count, bool animate)
    {
        for (var i = 0; i < IconCount; i++)
            CompleteIcons[i].IsSwitchedOn = i < count;
        Reset();
        if (animate && count >= 1 && count <= FoundEffects.Count)
            PlayEffect(FoundEffects[count - 1]);
    }

    public void PlayEffect(Node? effect) => effect?.IsSwitchedOn = true;

    public void Reset()
    {
        foreach (var effect in FoundEffects)
            effect.IsSwitchedOn = false;
    }
}
