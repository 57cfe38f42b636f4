/*
 * Reveals today's gifts in stages. SelectCurrentDay unlocks and saves them, shrinks them to
 * nothing and opens the shutters. OpenPresents then unwraps them and grows them back to the sizes
 * that SelectCurrentDay has kept, so it needs that call first. When the last gift has grown,
 * EndReveal records the day as received and brings back the way out; GreetGifts can name the gifts
 * again, and LaunchActivity leaves for a place to use one. Current and _isLeaving are shared with
 * the house.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Events.Advent;

// The window of today, seen from close by, with one or two presents in it.
public sealed partial class AdventCalendarDialog
{
    private const float NumberSeconds = 0.95f;
    private const float SlideAmount = 600;

    /// <summary>
    /// Full sizes of the gifts, read by SelectCurrentDay before it shrinks them. The second stays 0
    /// on a day with one gift.
    /// </summary>
    private float _present1Scale;
    private float _present2Scale;
    /// <summary>
    /// Set by the first OpenPresents and not set back in this class, so one dialog instance unwraps
    /// once.
    /// </summary>
    private bool _areUnwrapped;

    public required Node RewardPopup { get; set; }
    public required Node RewardEffect { get; set; }
    public required Node PresentBg { get; set; }
    public required Animator RewardWindowAnimator { get; set; }

    /// <summary>Its shutters show the number of the day in the slots "numbers left" and "numbers Right".</summary>
    public required Skeleton RewardWindow { get; set; }
    public required Animator MiddlePresentAnimator { get; set; }
    public required Animator LeftPresentAnimator { get; set; }
    public required Animator RightPresentAnimator { get; set; }

    // What sinks out of sight when a present is open.
    public required Node MiddlePresentContainer { get; set; }
    public required Node LeftPresentContainer { get; set; }
    public required Node RightPresentContainer { get; set; }
    public required Node MiddlePlayButton { get; set; }
    public required Node LeftPlayButton { get; set; }
    public required Node RightPlayButton { get; set; }

    /// <summary>Plays "greet" on all gifts.</summary>
    public required ClipPlayer GiftMoves { get; set; }

    /// <summary>Lies over the gifts that have come out.</summary>
    public required Node GiftReach { get; set; }

    /// <summary>Opens the window of today.</summary>
    public void SelectCurrentDay()
    {
        // A clock may have been set back since the house came up.
        if (_isLeaving || Current is not { IsEarned: false, Rewards.Date.IsCurrent: true } day)
            return;
        _ringsEffect?.Destroy();
        StopHand();
        BackButton.IsSwitchedOn = false;
        // Places count from 0 and days from 1, so place 6 shows 7; the clamp keeps the number
        // among the 24 days.
        Run(ShowNumber(Math.Clamp(_currentReward + 1, 1, 24)));
        RewardPopup.IsSwitchedOn = true;
        // Saved before anything is unwrapped, so a game closed during the animation has already
        // kept the gifts.
        if (day.UnlockRewards(AdventRewards.EventId))
            KeepGifts();

        // A single gift uses the middle present, a pair the left and right ones. RewardObjects and
        // Presents each need an entry for every gift shown, and at least one.
        var areTwo = day.RewardObjects.Count > 1;
        LeftPresentAnimator.Node.IsSwitchedOn = RightPresentAnimator.Node.IsSwitchedOn = areTwo;
        MiddlePresentAnimator.Node.IsSwitchedOn = !areTwo;
        MiddlePlayButton.IsSwitchedOn = LeftPlayButton.IsSwitchedOn = RightPlayButton.IsSwitchedOn = false;

        _present1Scale = Shrink(day.RewardObjects[0]);
        PlayVO(areTwo ? "Advent_WowTwoGifts" : "Advent_WhatWill");
        (areTwo ? LeftPresentAnimator : MiddlePresentAnimator).SetTrigger(day.Presents[0]);
        if (areTwo)
        {
            RightPresentAnimator.SetTrigger(day.Presents[1]);
            _present2Scale = Shrink(day.RewardObjects[1]);
        }

        RewardPopup.LocalScale = new(0.3f);
        PresentBg.LocalScale = new(200);
        var reward = Tween.CreateSet("reward");
        reward.AddTrack(0).AddScaleTo(RewardPopup, 1.05f, 1.5f, EaseType.EaseInCubic);
        reward.AddTrack(4).AddScaleTo(PresentBg, 62, 1.5f, EaseType.Linear);
        reward.AddTrack(1).AddWait(0.2f, () =>
        {
            Managers.SoundManager.PlaySound("Prize_Pod_Doors_Open");
            RewardWindowAnimator.SetTrigger("Open");
        });
        reward.Play();
    }

    public void OpenPresents()
    {
        // Small hands tap a present many times.
        if (_areUnwrapped || Current is not { } day)
            return;
        _areUnwrapped = true;
        StopHand();
        Managers.SoundManager.PlaySound("Prize_Pod_Prize_Reveal");
        var areTwo = day.RewardObjects.Count > 1;
        Open(areTwo ? LeftPresentAnimator : MiddlePresentAnimator, areTwo ? LeftPresentContainer : MiddlePresentContainer);

        // Waits on a track add up: the second present opens at 0.6 seconds, the effect comes at
        // 1.2, and the names follow at once, or at 1.41 when no second gift has a voice.
        var opening = Tween.CreateSet("open-presents");
        var steps = opening.AddTrack(0);
        steps.AddWait(0.6f, () =>
        {
            if (areTwo)
                Open(RightPresentAnimator, RightPresentContainer);
        });
        steps.AddWait(0.6f, () =>
        {
            // The last gift is the right one of a pair, or else the only one.
            RewardEffect.Position = day.RewardObjects[^1].Position;
            RewardEffect.IsSwitchedOn = true;
        });
        steps.AddWait(day.SecondVoiceOverIds.Count == 0 ? 0.21f : 0, () => NameGifts(day));

        // With two gifts this one is full-sized first, as it waits 1.2 seconds and the other 1.4,
        // so only the second may end the reveal.
        Grow(opening.AddTrack(2), 1.2f, day.RewardObjects[0], _present1Scale, () =>
        {
            (areTwo ? LeftPlayButton : MiddlePlayButton).IsSwitchedOn = true;
            if (!areTwo)
                EndReveal(day);
        });
        if (areTwo)
        {
            Grow(opening.AddTrack(3), 1.4f, day.RewardObjects[1], _present2Scale, () =>
            {
                RightPlayButton.IsSwitchedOn = true;
                EndReveal(day);
            });
        }

        opening.Play();
    }

    /// <summary>Whoever touches what came out is told again what it is.</summary>
    public void GreetGifts()
    {
        if (_isLeaving || Current is not { } day)
            return;
        GiftMoves.Play("greet");
        Managers.SoundManager.PlaySound("Advent_Peek");
        NameGifts(day);
    }

    /// <summary>Goes where a gift can be used.</summary>
    /// <param name="index">0 for the first gift, 1 for the second</param>
    public void LaunchActivity(int index)
    {
        if (_isLeaving || Current is not { Rewards: { } rewards } day)
            return;
        // Comes before the index check, so a gift without an activity still counts as received. It
        // also covers a tap on the left play button while the second gift is still growing, before
        // EndReveal has run.
        Receive(rewards);
        if (index >= day.ActivityLaunchDetails.Count)
            return;
        _isLeaving = true;
        Managers.SoundManager.PlaySound("Transition_Jingle");
        EventSteps.StopAnimations(this);
        StopSounds();
        var launch = day.ActivityLaunchDetails[index].ToLaunch();
        launch.LocationChangeCallback = success =>
        {
            // A failed launch frees the dialog for another try; a successful one keeps it blocked
            // while both dialogs are removed.
            _isLeaving = success;
            if (!success)
                return;
            Managers.DialogManager.Remove(DialogName);
            Managers.DialogManager.Remove(CalloutName);
        };
        Managers.ActivityLauncher.LaunchActivity(launch);
    }

    /// <summary>Makes a gift ready to grow, and gives its full size.</summary>
    private static float Shrink(Node gift)
    {
        // Only X is read, so a gift must be scaled evenly. Shrinking it again before it has grown
        // would give 0, and it would stay invisible.
        var scale = gift.LocalScale.X;
        gift.LocalScale = Vector3.Zero;
        gift.IsSwitchedOn = true;
        return scale;
    }

    private static void Grow(KivTween.Track track, float delay, Node gift, float scale, Action end)
    {
        track.AddWait(delay);
        track.AddScaleTo(gift, scale, 1, EaseType.EaseInOutCubic, end);
    }

    /// <summary>
    /// Can run twice for one day, from EndReveal and then from LaunchActivity.
    /// </summary>
    private static void Receive(EventRewards rewards)
    {
        SaveUtil.Events.EarnReward(rewards.KeyIn(AdventRewards.EventId));
        SaveUtil.Events.ReceiveReward(rewards.KeyIn(AdventRewards.EventId));
        EventManager.Save();
    }

    private void Open(Animator present, Node container)
    {
        present.SetTrigger("Open");
        SlideDown(container, SlideAmount, 2, delay: 0.6f, ease: EaseType.EaseOutExpo);
    }

    private void EndReveal(AdventDay day)
    {
        // SelectCurrentDay took the back button away, so the child cannot leave by it until the
        // gifts are out.
        BackButton.IsSwitchedOn = GiftReach.IsSwitchedOn = true;
        Receive(day.Rewards!);
    }

    private IEnumerator<Step> ShowNumber(int number)
    {
        // Day 7 gives the digits 0 and 7, day 24 gives 2 and 4.
        var (left, right) = ($"AdventDigit{number / 10}", $"AdventDigit{number % 10}");
        for (var seconds = 0f; seconds < NumberSeconds; seconds += Clock.DeltaSeconds)
        {
            RewardWindow.SetPicture("numbers left", left);
            RewardWindow.SetPicture("numbers Right", right);
            yield return Step.NextFrame;
        }
    }

    /// <summary>Says what the first gift is, and then the second, with "and" between all pieces.</summary>
    private void NameGifts(AdventDay day)
    {
        // Each piece gets an "and" before it and the first "and" is dropped: pieces A and B become
        // A, and, B. Without a voice for the first gift nothing is said, even if the second has
        // one.
        if (day.FirstVoiceOverIds.Count > 0)
            PlayVO([.. day.FirstVoiceOverIds.Concat(day.SecondVoiceOverIds)
                .SelectMany(piece => (SoundId[])["Advent_And", piece]).Skip(1)]);
    }
}
