namespace Pelmora.Navigation.Studio;

/// <summary>A room of games. A wide window sees less from top to bottom, so its camera stands a little higher.</summary>
public abstract class GameRoomLocation : StudioLocation
{
    protected override void Initialize()
    {
        Env.EnvCam.Node.Position += Vector3.UnitY * Managers.Game.ScreenType switch
        {
            ScreenAspectType.X => 0.12f,
            ScreenAspectType.Phone => 0.1f,
            _ => 0,
        };
        base.Initialize();
    }
}

/// <summary>The room with the arcade games.</summary>
public sealed class ArcadeMapLocation : GameRoomLocation
{
    public override IReadOnlyList<string> SoundBundles => ["audio/arcade", StationSounds, PickerSounds];

    public void StopIntroSound() => StopIntro("ArcadeLobby_Intro");

    protected override void Enter() => EnterAndSay("ArcadeLobby_Intro");
}

/// <summary>The room with the games of letters, numbers and shapes.</summary>
public sealed class LearningMapLocation : GameRoomLocation
{
    public override IReadOnlyList<string> SoundBundles => ["audio/learning", StationSounds];

    protected override void Enter() => EnterAndSay("LearningLobby_Intro");
}
