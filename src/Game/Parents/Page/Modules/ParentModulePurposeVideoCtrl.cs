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
        // The page would cover the film.
        Managers.DialogManager.Remove(Parent.Name);
        locations.GoTo(Player, hasCome =>
        {
            if (!hasCome)
                locations.GoTo(here);
        });
    }
}
