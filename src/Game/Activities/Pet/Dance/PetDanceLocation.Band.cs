/*
 * Puts instruments on speakers, takes them off, and keeps the tray and the hints in step. Taps
 * come in through AutoAssignInstrument and AutoRemoveInstrument, drops through
 * HandleDropInstrument, and they lead to AddInstrument or RemoveInstrument. These two reorder
 * _autoAssignList, which holds each speaker once after Initialize has filled it, and tell the tray
 * through UpdateUIModule.
 */
namespace Pelmora.Activities.Pet.Dance;

// Which instrument stands on which speaker.
public sealed partial class PetDanceLocation
{
    /// <summary>Free speakers first, then the others from the one that has played longest.</summary>
    private readonly List<DanceSpeaker> _autoAssignList = [];
    private bool _filledAllSpeakers;

    public int InstrumentActiveCount()
    {
        var count = 0;
        for (var i = 0; i < Speakers.Count; i++)
            count += Speakers[i].InstrumentInstance == null ? 0 : 1;
        return count;
    }

    public bool InstrumentIsActive(string id) => InstancesOf(id).Any();

    /// <summary>Takes the place of what stands there.</summary>
    public void AddInstrument(DanceSpeaker speaker, InstrumentItem item)
    {
        // Checked before the speaker is cleared, so that such an item leaves the old instrument
        // playing.
        if (item.InstrumentPrefab == null)
            return;
        if (speaker.InstrumentInstance is { } replaced)
            RemoveInstrument(replaced, temporary: false);

        if (item.InstrumentPrefab.Spawn(speaker.InstrumentTarget).Find<DanceInstrument>() is { } instrument)
        {
            (instrument.InstrumentItem, instrument.Cam, instrument.CurrentLoopTime) = (item, Cam, GetCurrentLoopTime);
            instrument.PickedUp += carried => RemoveInstrument(carried, temporary: true);
            instrument.Dropped += (carried, position) =>
            {
                // The carried instrument is destroyed wherever it lands. Over a speaker a new one
                // is spawned from the same item; elsewhere it is gone from the stage.
                RemoveInstrument(carried, temporary: false);
                HandleDropInstrument(item, position);
            };
            instrument.OnPlaced();
            speaker.StartSpeaker(instrument);
            // From A, B, C, a start on A gives B, C, A. Once all are taken, the front is the
            // speaker that started longest ago, and the next tapped instrument replaces that one.
            _autoAssignList.Remove(speaker);
            _autoAssignList.Add(speaker);
            UpdateUIModule(item, added: true);
        }

        if (_filledAllSpeakers || InstrumentActiveCount() < Speakers.Count)
            return;
        _filledAllSpeakers = true;
        this.PlayOwnSound("PetDance_Encourage");
    }

    /// <param name="temporary">it only falls silent, and lives on under the finger</param>
    public void RemoveInstrument(DanceInstrument instrument, bool temporary)
    {
        foreach (var speaker in Speakers.Where(speaker => speaker.InstrumentInstance == instrument))
        {
            speaker.StopSpeaker();
            _autoAssignList.Remove(speaker);
            _autoAssignList.Insert(0, speaker);
        }

        // The tray goes on showing a carried instrument as on stage until it is dropped.
        if (temporary)
            return;
        if (instrument.InstrumentItem is { } item)
            UpdateUIModule(item, added: false);
        instrument.Node.Destroy();
    }

    public void AutoAssignInstrument(InstrumentItem item)
    {
        if (_autoAssignList is [var speaker, ..])
            AddInstrument(speaker, item);
    }

    public void AutoRemoveInstrument(InstrumentItem item)
    {
        foreach (var instrument in InstancesOf(item.Id))
            RemoveInstrument(instrument, temporary: false);
    }

    private IEnumerable<DanceInstrument> InstancesOf(string id) =>
        Speakers.Select(speaker => speaker.InstrumentInstance).OfType<DanceInstrument>()
            .Where(instrument => instrument.InstrumentItem?.Id == id);

    private void UpdateUIModule(InstrumentItem item, bool added)
    {
        if (!_danceDialog.Exists() || !_danceDialog.ShowOnStage(item.Id, added))
            return;
        // Steps go by count, not by gesture: the first added instrument finishes PickInstrument
        // and the next DragInstrument, even if both were tapped. If the spoken prompt has already
        // finished PickInstrument, the first one finishes DragInstrument.
        if (!added)
            FinishOnboardingStep(PetDanceOnboardingStep.RemoveInstrument);
        else if (!_playedSteps.Contains(PetDanceOnboardingStep.PickInstrument))
            FinishOnboardingStep(PetDanceOnboardingStep.PickInstrument);
        else if (!_playedSteps.Contains(PetDanceOnboardingStep.DragInstrument))
            FinishOnboardingStep(PetDanceOnboardingStep.DragInstrument);
    }
}
