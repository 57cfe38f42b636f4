/*
 * Leads each find from the world into the quest's counter on the screen, and ends the task once
 * enough are in. Setup picks the icon group of the current task and opens the bubble after a short
 * wait. A QuestObjectFound signal runs CollectObject, which starts a flight with Fly and opens the
 * bubble through DisplayProgressBubble; the end of the flight asks QuestManager whether the
 * collection is complete. Opening and closing share the tween name Unfolding, so that one cuts off
 * the other, and both finish in Fold, which swaps the bubble for its reminder.
 */
namespace Pelmora.Progression.Quests;

/// <summary>
/// Shows how many of the hidden things were found, in a bubble that folds itself away. What is touched in the world flies into
/// its slot.
/// </summary>
public sealed class QuestProgress : Component
{
    private const string Appearing = "quest_progress";
    private const string Collecting = "quest_object_collect";
    private const string Unfolding = "quest_progress_display";

    private static readonly SoundId[] Numbers =
    [
        "Quest_Count_1", "Quest_Count_2", "Quest_Count_3", "Quest_Count_4", "Quest_Count_5",
    ];

    /// <summary>
    /// Stays true from the start of an opening until the reminder has sprung back, so also while
    /// the bubble folds.
    /// </summary>
    private bool _progressIsOpen;
    private bool _isClosing;
    /// <summary>
    /// A count and not a flag, since several finds can be in the air at once. It holds off
    /// CloseProgressBubble, but not the timed fold of DisplayProgressBubble.
    /// </summary>
    private int _flights;

    public required IReadOnlyList<ProgressIcons> ProgressIcons { get; set; }
    public required Node ProgressBubble { get; set; }

    /// <summary>The folded bubble.</summary>
    public required Node Reminder { get; set; }

    /// <summary>They trail behind what flies.</summary>
    public required Template CollectParticles { get; set; }

    /// <summary>The part of the screen in which things fly.</summary>
    public required Node CollectContainer { get; set; }

    private static QuestManager Quests => Managers.QuestManager;

    public void Setup()
    {
        // An opening still waiting from an earlier Setup, or a running fold, would switch things
        // on again after the reset below. Flights run under Collecting and go on, so _flights is
        // not reset.
        Tween.Kill(Appearing, Unfolding);
        Reminder.IsSwitchedOn = ProgressBubble.IsSwitchedOn = _progressIsOpen = _isClosing = false;
        var set = Tween.CreateSet(Appearing);
        var track = set.AddTrack(0);
        var task = Quests.GetCurrentTaskID();
        foreach (var group in ProgressIcons)
        {
            var isCurrent = group.TaskID == task;
            group.SetActive(isCurrent);
            group.Setup(isCurrent);
            if (!isCurrent)
                continue;
            group.SetProgress(Quests.GetCollectionProgress(), animate: false);
            track.AddWait(0.9f, () => DisplayProgressBubble(2));
        }

        set.Play();
    }

    public void CollectObject(QuestWorldPosition questObject)
    {
        foreach (var group in ProgressIcons)
        {
            var isIts = group.TaskID == questObject.TaskID;
            group.SetActive(isIts);
            if (!isIts)
                continue;
            // Relies on QuestManager.NoteFind, which hears the same signal, having counted this
            // find already: at the third one the progress is 3 and the slot 2.
            var slot = Quests.GetCollectionProgress() - 1;
            if (group.GetIcon(slot) is not { } icon)
            {
                // With more finds than icons nothing flies, so no landing could end the task, and
                // it is ended here. A missing icon at a lower slot, such as -1 without a current
                // task, ends nothing.
                if (slot >= group.IconCount)
                    Quests.CompleteCurrentTask();
                continue;
            }

            Fly(questObject.Node.Position, group, slot, icon);
            // Shows the count without this find, 2 for the third one; the landing in Fly raises it
            // to 3.
            group.SetProgress(slot, animate: true);
            DisplayProgressBubble(3);
        }
    }

    /// <summary>
    /// From the folded state, a displayTime of 3 gives 0.1 + 0.6 + 2.4 seconds before the fold
    /// begins. Less than 0.6 would make that last wait negative.
    /// </summary>
    public void DisplayProgressBubble(float displayTime)
    {
        foreach (var group in ProgressIcons)
            group.Reset();
        (ProgressBubble.IsSwitchedOn, _isClosing) = (true, false);
        Tween.Kill(Unfolding);
        var set = Tween.CreateSet(Unfolding);
        var track = set.AddTrack(0);
        float foldedSize;
        if (_progressIsOpen)
        {
            foldedSize = 0.5f;
            track.AddScaleTo(Reminder, 0, 0.1f, EaseType.EaseOutCubic, () => Reminder.IsSwitchedOn = false);
            // Below half size the bubble was caught while still growing or just after folding to
            // 0.3, so it springs out with a sound. Otherwise it only eases back to full size.
            if (ProgressBubble.LocalScale.X >= 0.5f)
            {
                track.AddScaleTo(ProgressBubble, 1, 0.2f, EaseType.EaseInOutCubic);
            }
            else
            {
                Managers.SoundManager.PlaySound("Quest_Search_And_Find_Expand_Inventory");
                track.AddScaleTo(ProgressBubble, 1, 0.4f, EaseType.EaseOutElastic);
            }

            track.AddWait(displayTime - 0.5f);
        }
        else
        {
            foldedSize = 0.3f;
            (ProgressBubble.LocalScale, _progressIsOpen) = (Vector3.Zero, true);
            track.AddScaleTo(Reminder, 0, 0.1f, EaseType.EaseOutCubic,
                () => (Reminder.IsSwitchedOn, ProgressBubble.LocalScale) = (false, new(0.2f)));
            track.AddScaleTo(ProgressBubble, 1, 0.6f, EaseType.EaseOutElastic, () => ProgressBubble.LocalScale = Vector3.One);
            track.AddWait(displayTime - 0.6f);
        }

        Fold(track, foldedSize);
        set.SetEndAction(() => _progressIsOpen = false);
        set.Play();
    }

    public void ClickProgressReminderIcon()
    {
        Managers.SoundManager.PlaySound("Quest_Search_And_Find_Expand_Inventory");
        DisplayProgressBubble(3);
    }

    /// <summary>For a child who has done nothing for a while.</summary>
    public void AskAgain()
    {
        foreach (var group in ProgressIcons)
        {
            if (group.TaskID == Quests.GetCurrentTaskID())
                Managers.SoundManager.PlaySound(group.Words);
        }
    }

    public void CloseProgressBubble()
    {
        // A fold during a flight would take away the slot that the find is heading for.
        if (!_progressIsOpen || _isClosing || _flights > 0)
            return;
        _isClosing = true;
        Tween.Kill(Unfolding);
        var set = Tween.CreateSet(Unfolding, () => _progressIsOpen = _isClosing = false);
        Fold(set.AddTrack(0), 0.5f);
        set.Play();
    }

    public void Remove()
    {
        var set = Tween.CreateSet(Appearing);
        set.AddTrack(0).AddScaleTo(Reminder, 0, 0.1f, EaseType.EaseInOutCubic);
        set.Play();
    }

    protected override void OnCreated()
    {
        ProgressBubble.IsSwitchedOn = Reminder.IsSwitchedOn = false;
        Listen(SignalType.QuestObjectFound, CollectObject);
    }

    private void Fold(KivTween.Track track, float size)
    {
        track.AddScaleTo(ProgressBubble, size, 0.2f, EaseType.EaseInBack, () =>
        {
            ProgressBubble.IsSwitchedOn = false;
            // A button takes the size with which it first appears for its usual one.
            Reminder.LocalScale = Vector3.One;
            (Reminder.IsSwitchedOn, Reminder.LocalScale) = (true, new(0.2f));
        });
        track.AddScaleTo(Reminder, 1, 0.4f, EaseType.EaseOutElastic);
    }

    /// <summary>Takes a picture of what was found from its place in the world into its slot.</summary>
    private void Fly(Vector3 from, ProgressIcons group, int slot, Node icon)
    {
        _flights++;
        var flying = new Node("Found", CollectContainer) { LocalPosition = OnScreen(from) };
        flying.UseBox().Size = icon.UseBox().Size;
        var picture =
            (Image)flying.Add(new Image { Picture = icon.Get<Image>().Picture, KeepsAspect = true, CatchesPointers = false });
        var trail = CollectParticles.Spawn(flying);
        trail.LocalPosition = Vector3.Zero;

        var start = flying.Position;
        var set = Tween.CreateSet(Collecting);
        var way = set.AddTrack(0);
        way.AddWait(0.25f);
        // The icon's position is read anew at each step, because the bubble may still be growing
        // and its icons move with it.
        way.AddStepFunction(share => flying.Position = Vector3.Lerp(start, icon.Position, Math.Clamp(share, 0, 1)), 0.3f,
            EaseType.EaseInOutCubic, () =>
            {
                group.SetProgress(slot + 1, animate: true);
                picture.Enabled = false;
                Managers.SoundManager.PlaySound("Quest_Search_And_Find_Collect_Bubble");
                if (slot < Numbers.Length)
                    Managers.SoundManager.PlaySound(Numbers[slot]);
                foreach (var particles in trail.FindAll<Particles>())
                    particles.IsEmitting = false;
            });
        // Leaves the last particles time to fade. The flight takes 0.25 + 0.3 + 1.5 = 2.05
        // seconds, so it normally ends the task before QuestManager's CompleteLater, which waits
        // 2.5 and acts only if the same task is still current.
        way.AddWait(1.5f, () =>
        {
            _flights--;
            flying.Destroy();
            if (Quests.IsCollectionComplete())
                Quests.CompleteCurrentTask();
        });
        var size = set.AddTrack(1);
        size.AddScaleTo(flying, 1.4f, 0.25f, EaseType.EaseOutBack);
        size.AddScaleTo(flying, icon.LocalScale, 0.3f, EaseType.EaseOutCubic);
        set.Play();
    }

    /// <summary>
    /// Without a camera, a canvas or a point on it the result is zero, so the find starts from the
    /// container's origin and its flight can still end the task.
    /// </summary>
    private Vector3 OnScreen(Vector3 place)
    {
        if (Managers.LocationManager.CurrentLocation?.SceneCamera is not { } camera
            || Node.FindInParents<Canvas>() is not { } canvas)
            return Vector3.Zero;
        return new(canvas.PointOn(CollectContainer, camera.WorldToScreen(place).AsVector2()) ?? default, 0);
    }
}
