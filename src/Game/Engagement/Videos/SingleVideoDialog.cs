using Pelmora.Engine.Video;

namespace Pelmora.Engagement.Videos;

/// <summary>Plays one film over whatever is shown, and closes when it ends or cannot be played.</summary>
public sealed class SingleVideoDialog : DialogController
{
    private const float PatienceSeconds = 3;

    public required VideoPlayer VideoPlayer { get; set; }
    public required TextureImage RenderTarget { get; set; }
    public required Node CloseButton { get; set; }

    // Set by whoever shows it.
    public string VideoURL { get; set; } = "";
    public bool ShowCloseButton { get; set; } = true;

    public void Exit() => Managers.DialogManager.Remove(Name);

    protected override void OnInitialize()
    {
        RenderTarget.Color = Color.Black;
        CloseButton.IsSwitchedOn = ShowCloseButton;
        Run(Play());
    }

    protected override void OnExit()
    {
        VideoPlayer.Stop();
        Exited();
    }

    private IEnumerator<Step> Play()
    {
        yield return Step.NextFrame;
        VideoPlayer.Address = VideoURL;
        VideoPlayer.Prepare();
        yield return Step.Within(PatienceSeconds, () => VideoPlayer.IsPrepared);
        if (VideoPlayer.IsPrepared)
        {
            VideoPlayer.Play();
            yield return Step.Through(Gradually.Over(0.25f, light => RenderTarget.Color = new(light, light, light, 1)));
            yield return Step.Until(() => !VideoPlayer.IsPlaying);
        }

        Exit();
    }
}
