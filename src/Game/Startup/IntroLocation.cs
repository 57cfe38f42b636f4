namespace Pelmora.Startup;

/// <summary>Tells slide by slide what the game has to offer, and then leads to the title.</summary>
public sealed class IntroLocation : LocationController
{
    [NamesDialog] private const string Slideshow = "IntroSlideshow";

    public override bool ShowBars => false;
    public override string Parent => "TitleSplash";

    protected override void Enter() => Managers.DialogManager.ShowAsync<IntroSlideshow_Ctrl>(
        Slideshow, "Standard", show => show.EndReachedEvent += () => Managers.LocationManager.GoToTitleSplash(), Entered);

    protected override void Exit(bool back) => Managers.DialogManager.Remove(Slideshow, Exited);
}
