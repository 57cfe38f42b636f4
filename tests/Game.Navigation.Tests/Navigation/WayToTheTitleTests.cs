/*
 * Taps one spot on the screen twelve times in a row, from within an activity or with the menu
 * open, and checks that the run ends in the world and that one tap after a rest leads on to the
 * title.
 */
namespace Pelmora.Tests.Navigation;

public sealed class WayToTheTitleTests : InTheStreet
{
    [TestCase("LettersGame", 1, TestName = "Out of an activity, one tap a second")]
    [TestCase("LettersGame", 0.8f, TestName = "Out of an activity, quicker")]
    [TestCase("", 0.6f, TestName = "On the cross of the menu")]
    public void OnlyAFingerThatHasRestedLeavesTheWorld(string activity, float pause)
    {
        if (activity.Length > 0)
        {
            StandIn(activity);
            Managers.LocationManager.GoTo(activity);
            ArriveAt(activity);
        }
        else
        {
            Play.Tap("OpenMenu");
        }

        Play.Advance(2);
        // At a pause of 0.6 the run lasts 7.2 seconds, at 1 it lasts 12.
        for (var tap = 0; tap < 12; tap++)
        {
            Play.Tap(0.06f, 0.93f);
            Play.Advance(pause);
        }

        ArriveAt("World");
        Assert.That(Play.WhatHoldsTheWorld(), Is.Empty);

        Play.Advance(1);
        Play.Tap(0.06f, 0.93f);
        ArriveAt("TitleSplash");
    }
}
