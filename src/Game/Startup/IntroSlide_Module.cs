/*
 * Fills a slide from its IntroSlideData and switches between its still picture and its film. Setup
 * runs as a task: it puts in what is at hand, waits a frame, and then reads the picture at
 * BackgroundURL in a job. The slideshow calls StartVideo, PauseVideo and StopVideo as pages
 * change, while the player's own events show or hide the film's image and report its end back to
 * the slideshow.
 */
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Texts;
using Pelmora.Engine.Video;

namespace Pelmora.Startup;

/// <summary>One slide of the slideshow: a picture, or a film that plays while the slide is in view.</summary>
public sealed class IntroSlide_Module : DialogModule
{
    /// <summary>
    /// Goes with web reads alone; a local file is read without it.
    /// </summary>
    private const float PatienceSeconds = 10;

    public required Image BackgroundImage { get; set; }
    public required VideoPlayer VideoPlayer { get; set; }
    public required TextureImage VideoPlayerImage { get; set; }
    public Text? TitleText { get; set; }
    public string TitleString { get; private set; } = "";

    /// <summary>Fills the slide. What has to come from far may take longer than the child looks at it.</summary>
    public IEnumerator<Step> Setup(IntroSlideData slide, string baseUrl)
    {
        TitleString = slide.Title;
        TitleText?.SetLocalizedText(slide.Title);
        Node.Name = slide.Name;
        if (slide.VideoURL.Length > 0)
            VideoPlayer.Address = IntroSlideData.FormURL(slide.VideoURL, baseUrl);
        ShowVideo(false);
        // The game's own picture goes in first, so there is something to see while the one from
        // BackgroundURL is on its way, or if it fails.
        if (slide.BackgroundResource.Length > 0 && Assets.Current.Find<Picture>(slide.BackgroundResource) is { } picture)
            BackgroundImage.Picture = picture;
        yield return Step.NextFrame;

        if (slide.BackgroundURL.Length == 0)
            yield break;
        var address = IntroSlideData.FormURL(slide.BackgroundURL, baseUrl);
        Texture? texture = null;
        // Stands as the reason when the bytes were read but gave no texture; a failed read puts
        // its own message here.
        var problem = "it is no picture";
        yield return Step.Through(JobQueue.Instance.Await(() =>
        {
            try
            {
                texture = Texture.Decode(Read(address));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                problem = exception.Message;
            }
        }));
        // Both kinds of failure leave the texture null, and the slide then keeps the picture it
        // has.
        if (texture == null)
            Log.Warning($"IntroSlide Background download failed: {problem}");
        else
            BackgroundImage.Picture = Picture.Of(texture);
    }

    public void StartVideo()
    {
        if (VideoPlayer.Address.Length == 0)
            return;
        // A film that is not prepared yet stays hidden, so the still picture is seen until
        // OnPrepared shows the film.
        ShowVideo(VideoPlayer.IsPrepared);
        VideoPlayer.Play();
    }

    /// <param name="resetTime">Begins anew next time.</param>
    public void PauseVideo(bool resetTime = false)
    {
        VideoPlayer.Pause();
        if (!resetTime)
            return;
        // After going back to the start the film is hidden too, so the slide shows its still
        // picture again.
        VideoPlayer.Rewind();
        ShowVideo(false);
    }

    public void StopVideo()
    {
        VideoPlayer.Stop();
        ShowVideo(false);
    }

    /// <summary>Makes the slide as large as the canvas.</summary>
    internal void Fit() => Node.UseBox().Size = Node.FindInParents<Canvas>()?.Size ?? default;

    protected override void Initialize()
    {
        Fit();
        Listen(VideoPlayer.Prepared, OnPrepared);
        Listen(VideoPlayer.Failed, OnFailed);
        Listen(VideoPlayer.Ended, OnEnded);
    }

    private static byte[] Read(string address) =>
        WebAddress.TryParse(address, out var web) ? WebFiles.Current.Read(web, PatienceSeconds) : File.ReadAllBytes(address);

    private void OnPrepared()
    {
        Log.Message($"IntroSlide video Ready, url = {VideoPlayer.Address}");
        ShowVideo(true);
    }

    private void OnFailed(string problem)
    {
        Log.Error($"IntroSlide video Error: {problem}, url = {VideoPlayer.Address}");
        ShowVideo(false);
    }

    private void OnEnded() => (Parent as IntroSlideshow_Ctrl)?.OnPageVideoFinished(this);

    private void ShowVideo(bool isShown) => VideoPlayerImage.Enabled = isShown;
}
