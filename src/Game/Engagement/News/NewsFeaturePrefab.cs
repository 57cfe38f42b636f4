using Pelmora.Engine.Audio;

namespace Pelmora.Engagement.News;

/// <summary>A panel that tells of one new thing, with a picture, a voice and a button that pops in.</summary>
public class NewsFeaturePrefab : Component
{
    private const float HiddenScale = 0.5f;

    /// <summary>What is heard now, so that it can be stopped.</summary>
    private string _audioId = "";
    private bool _active;

    /// <summary>Leads to what the panel tells of.</summary>
    public required Button ActionButton { get; set; }

    /// <summary>Pops in with the button.</summary>
    public required Node ButtonContainer { get; set; }

    /// <summary>The bubble that says "new".</summary>
    public Node? NewCallout { get; set; }

    /// <summary>Says what is new, after the greeting.</summary>
    public Sound? SoundBite { get; set; }
    public bool ShowNewBubble { get; set; }

    /// <summary>A pattern that fills the window, whatever its shape.</summary>
    public TextureImage? WallPaper { get; set; }
    public BtnUtil? ActionButtonUtil { get; set; }

    /// <summary>What the billboard in the street shows of it.</summary>
    public Texture? TextureGraphic { get; set; }

    /// <summary>Ends with the question whether the child wants to try it.</summary>
    public bool PlayTryItAudio { get; set; } = true;

    /// <summary>All that is said, in place of the greeting and what follows.</summary>
    public Sound? OverrideSound { get; set; }

    /// <summary>Plays the panel's entrance.</summary>
    public virtual void AnimateIn(Action? end = null)
    {
        var entrance = Tween.CreateSet("btnAnim", end);
        PopInButton(entrance.AddTrack(0));
        if (ShowNewBubble && NewCallout is { } bubble)
            PopIn(entrance.AddTrack(1), 0.5f, bubble);
        entrance.Play();
    }

    public virtual void AnimateOut(Action? end = null) { }

    public virtual void PlayAudio()
    {
        if (OverrideSound is { } line)
            Say(line);
        else
            _audioId = Managers.SoundManager.PlaySound("News_Greeting_1", SayWhatIsNew);
    }

    /// <summary>Nothing more is said either.</summary>
    public void StopAudio()
    {
        _active = false;
        if (_audioId.Length > 0)
            Managers.SoundManager.StopSound(_audioId);
    }

    protected override void OnEnabled() => Hide(ButtonContainer);

    protected override void OnStart()
    {
        if (ShowNewBubble)
            Hide(NewCallout);
        if (WallPaper == null)
            return;
        FitWallPaper();
        Listen(App.Current.Get<Screen>().Resized, FitWallPaper);
    }

    protected override void OnDestroyed() => StopAudio();

    /// <summary>Says a line that nothing interrupts.</summary>
    protected void Say(Sound line, Action? end = null) =>
        _audioId = Managers.SoundManager.PlaySoundClip(line, end: end, priority: true);

    /// <summary>Plays the entrance of the button, after which the panel speaks.</summary>
    protected void PopInButton(KivTween.Track track)
    {
        _active = true;
        ActionButtonUtil?.OriginalScale = Vector3.One;
        PopIn(track, 0.75f, ButtonContainer, PlayAudio);
    }

    private static void PopIn(KivTween.Track track, float delay, Node what, Action? end = null)
    {
        track.AddWait(delay, () => what.IsSwitchedOn = true);
        track.AddScaleTo(what, 1.5f, 0.2f, EaseType.EaseOutQuad);
        track.AddScaleTo(what, 0.85f, 0.15f, EaseType.EaseInOutQuad);
        track.AddScaleTo(what, 1, 0.1f, EaseType.EaseInQuad, end);
    }

    private static void Hide(Node? what)
    {
        what?.LocalScale = new(HiddenScale);
        what?.IsSwitchedOn = false;
    }

    private void FitWallPaper() => WallPaper!.Uv = WallPaper.Uv with { Height = 3 / App.Current.Get<Screen>().Aspect };

    private void SayWhatIsNew()
    {
        if (SoundBite is not { } line)
            AskToTry();
        else if (_active)
            Say(line, AskToTry);
    }

    private void AskToTry()
    {
        if (_active && PlayTryItAudio)
            _audioId = Managers.SoundManager.PlaySound("News_Try_1");
    }
}
