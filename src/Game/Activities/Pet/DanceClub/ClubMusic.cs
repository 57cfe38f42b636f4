namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>The club's music steps back whenever the child has to listen.</summary>
internal static class ClubMusic
{
    private const float FadeSeconds = 0.5f;

    public static void TurnDown() => Managers.MusicManager.SetMusicVolume(0.3f, FadeSeconds);
    public static void TurnUp() => Managers.MusicManager.SetMusicVolume(0.7f, FadeSeconds);
}
