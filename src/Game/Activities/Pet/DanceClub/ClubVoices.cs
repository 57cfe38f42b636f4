/*
 * Plays a random line of praise from time to time, and stops the club's spoken lines together.
 */
namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>What is said in the club.</summary>
internal static class ClubVoices
{
    private const float PraiseChance = 0.1f;

    private static readonly SoundId[] Praise =
        ["DanceOff_VO_DoingGreat", "DanceOff_VO_DoingGreat2", "DanceOff_VO_Awesome", "DanceOff_VO_NiceMove", "DanceOff_VO_NiceMove2"];

    /// <summary>
    /// Has to stand below Praise: static fields are set in the order of the text, and the spread
    /// would otherwise meet null.
    /// </summary>
    private static readonly SoundId[] All =
    [
        .. Praise, "DanceOff_VO_CopyMoves", "DanceOff_VO_Can_You_Copy", "DanceOff_VO_Tap_The_Colors", "DanceOff_VO_DanceOff",
        "DanceOff_VO_Freestyle", "DanceOff_VO_GreatJob", "DanceOff_VO_Groove", "DanceOff_VO_LetsDance", "DanceOff_VO_Remember",
        "DanceOff_VO_Strut", "DanceOff_VO_Versus", "DanceOff_VO_WhatKind", "DanceOff_VO_WipeOut",
    ];

    public static void PraiseNowAndThen(Chance chance)
    {
        // If Value is spread evenly from 0 to 1, one call in ten speaks on average.
        if (chance.Value < PraiseChance)
            Managers.SoundManager.PlaySound(chance.Pick(Praise));
    }

    public static void StopAll() => Array.ForEach(All, Managers.SoundManager.StopSounds);
}
