using Pelmora.Engine.Running;

namespace Pelmora.Testing;

/// <summary>Does for the train what the world does: gives it a map and its sounds, and puts it on a track.</summary>
public sealed class RailwayLocation : LocationController
{
    public required EnvironmentMap Env { get; set; }
    public TrainController Train => HeadlessGame.Find("Train")!.Get<TrainController>();

    public override string Parent => "TitleSplash";
    public override bool ShowBars => false;
    public override IReadOnlyList<string> SoundBundles => ["audio/world/shared_world_sounds"];

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(Managers.SoundManager.LoadAudioBundle(SoundBundles[0]));
        yield return Step.Through(Env.Initialize());
    }

    protected override void Enter()
    {
        Train.SetActiveTrack("WorldMainStreet");
        Entered();
    }
}
