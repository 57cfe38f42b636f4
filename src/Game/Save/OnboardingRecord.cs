/*
 * Keeps the seen steps as a list to which no step is added twice, marks the record only when that
 * list really changes, and on a merge joins it with the copy's list.
 */
using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>Which steps of the first guidance the child has done, as location and step joined by "_".</summary>
public sealed class OnboardingRecord : MergedRecord<OnboardingRecord>
{
    [JsonInclude] private List<string> _viewed = [];

    public override SaveRecordType RecordType => SaveRecordType.Onboarding;
    public IReadOnlyList<string> ViewedList => _viewed;

    /// <summary>
    /// A new set, so changing it leaves the record as it is.
    /// </summary>
    public HashSet<string> LoadViewed() => [.. _viewed];

    public void AddViewed(string step)
    {
        if (_viewed.Contains(step))
            return;
        _viewed.Add(step);
        MarkDirty();
    }

    /// <summary>
    /// The merge only adds, so a step removed here returns from a copy that still holds it.
    /// </summary>
    public void RemoveViewed(string step)
    {
        if (_viewed.Remove(step))
            MarkDirty();
    }

    protected override void Merge(OnboardingRecord server, RecordMerge merge)
    {
        merge.Section("Server Changes:");
        merge.Offer(_viewed, server._viewed, "Add:");
        merge.Section("Local Changes:");
        _viewed = merge.Take(_viewed, server._viewed, "Add:");
    }
}
