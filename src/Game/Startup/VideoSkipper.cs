using Pelmora.Engine.Files;
using Pelmora.Engine.Video;

namespace Pelmora.Startup;

/// <summary>Lets a film that plays by itself be skipped, once it has been watched to its end on this computer.</summary>
public sealed class VideoSkipper : Component
{
    private const float SecondsAfterEnd = 5;

    public VideoPlayer? TargetPlayer { get; set; }

    /// <summary>The preference that keeps a full viewing. Without one the film can always be skipped.</summary>
    public string SkipId { get; set; } = "";
    public required Node SkipButton { get; set; }

    /// <summary>Covers the jump to the end.</summary>
    public SplashFadeIn? FadeIn { get; set; }

    private bool MaySkip => SkipId.Length == 0 || Preferences.Current.Has(SkipId);

    public void SkipVideo()
    {
        SkipButton.IsSwitchedOn = false;
        if (MaySkip && TargetPlayer.Exists())
            Run(Skip(TargetPlayer));
    }

    protected override void OnStart()
    {
        if (TargetPlayer != null)
            Listen(TargetPlayer.Ended, OnVideoFinished);
    }

    private void OnVideoFinished()
    {
        StopListening(TargetPlayer!.Ended, OnVideoFinished);
        SkipButton.IsSwitchedOn = false;
        if (SkipId.Length > 0)
            Preferences.Current.Set(SkipId, SkipId);
        if (Node.IsActive)
            Run(Leave());
    }

    private IEnumerator<Step> Skip(VideoPlayer player)
    {
        if (FadeIn is { } fade)
        {
            fade.Node.IsSwitchedOn = true;
            yield return Step.Seconds(fade.FadeInTime);
            yield return Step.NextFrame;
        }

        if (player.Exists() && player.Seconds < player.Length)
            player.Seconds = player.Length;
    }

    private IEnumerator<Step> Leave()
    {
        yield return Step.Seconds(SecondsAfterEnd);
        Node.Destroy();
    }
}
