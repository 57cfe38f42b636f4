namespace Pelmora.Parents.Page.Modules;

/// <summary>Films to touch, which play over the page.</summary>
public sealed class ParentModuleFilmsCtrl : ParentModuleModule
{
    public void Play(string film) => (Parent as ParentPage_Ctrl)?.PlayVideo(film);
}

/// <summary>Plays a film on the whole screen, and comes back.</summary>
public sealed class ParentModulePurposeVideoCtrl : ParentModuleModule
{
    [NamesLocation] private const string Player = "GenericVideo";

    private string _video = "";

    public override bool ShouldLoad => Assets.Current.Has<SceneContent>(Player);

    public override IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        yield return Step.Through(base.SetContent(content, panel));
        _video = content.Settings;
    }

    public void SelectVideo()
    {
        if (_video.Length == 0)
            return;
        Log.Message("Play Video");
        var locations = Managers.LocationManager;
        var here = locations.CurrentLocationName;
        locations.SetDestinationData(DestinationKey.VideoId, "");
        locations.SetDestinationData(DestinationKey.VideoUrl, _video);
        locations.SetDestinationData(DestinationKey.AfterVideo, here);
        // The title is not to bring up the whole game once more.
        locations.GetLocationStateSave(Player).Set(DestinationKey.Returning, true);
        // The page would cover the film.
        Managers.DialogManager.Remove(Parent.Name);
        var (topic, canvas) = (Name, Parent.Canvas);
        locations.GoTo(Player, hasCome =>
        {
            if (hasCome)
                locations.Run(OpenPageAfterFilm(here, topic, canvas));
            else
                locations.GoTo(here);
        });
    }

    /// <summary>Unless something else has led away from the film.</summary>
    private static IEnumerator<Step> OpenPageAfterFilm(string place, string topic, string canvas)
    {
        var locations = Managers.LocationManager;
        yield return Step.Until(() => locations.CurrentLocation is { IsInitComplete: true } next && next.Name != Player);
        if (locations.CurrentLocationName == place)
        {
            Managers.DialogManager.ShowAsync<ParentPage_Ctrl>(
                ParentPage_Ctrl.DialogName, canvas, page => page.SelectTopic(topic));
        }
    }
}
