namespace Pelmora.Parents.Debug.Overlays;

/// <summary>Shows where each finger is. It catches none of them.</summary>
public sealed class DebugTouchesDialog : DialogController
{
    /// <summary>One for each finger that can be shown.</summary>
    public required IReadOnlyList<DebugTouchIndicator> TouchIndicators { get; set; }

    /// <summary>The first that shows no finger; -1 when all do.</summary>
    public int GetAvailableIndicator()
    {
        for (var index = 0; index < TouchIndicators.Count; index++)
        {
            if (TouchIndicators[index].IsAvailable)
                return index;
        }

        return -1;
    }

    protected override void Update()
    {
        var (input, used) = (Managers.InputManager, 0);
        foreach (var pointer in input.Pointers.Values)
        {
            if (used < TouchIndicators.Count)
                TouchIndicators[used++].SetPointer(pointer);
        }

        for (var index = 0; index < TouchIndicators.Count; index++)
        {
            if (index >= used)
                TouchIndicators[index].Clear();
            TouchIndicators[index].SetActive(input.MultiActive);
        }
    }
}
