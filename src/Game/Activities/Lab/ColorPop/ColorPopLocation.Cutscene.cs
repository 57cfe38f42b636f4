using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.ColorPop;

// The show at the end of a round: markers are painted with the colours of the child.
public sealed partial class ColorPopLocation
{
    private const float MusicFadeSeconds = 0.5f;
    private const float SecondsBetweenContainers = 0.2f;

    /// <summary>From when the first glass runs out until the last marker is full.</summary>
    private const float PaintingSeconds = 2.6f;

    /// <summary>What is seen while balls are popped.</summary>
    public required CanvasGroup GameGrp { get; set; }
    public required CanvasGroup CutsceneGrp { get; set; }
    public required Character CharacterRef { get; set; }
    public required Animator CutsceneAnimator { get; set; }
    public required IReadOnlyList<ColorPopMarker> CutsceneEmptyMarkers { get; set; }

    /// <summary>One for each thing to do in a round, as are the containers.</summary>
    public required IReadOnlyList<ColorPopMarker> CutsceneColoredMarkers { get; set; }
    [OneForEach(nameof(CutsceneColoredMarkers))] public required IReadOnlyList<ColorPopContainer> CutsceneContainers { get; set; }

    public void PlayCutscene()
    {
        if (!IsCutscene)
            Run(OnPlayCutscene());
    }

    /// <summary>The paint runs into the markers; the clip of the show says when.</summary>
    public void CutsceneEmptyContainers()
    {
        for (var i = 0; i < CutsceneContainers.Count; i++)
            CutsceneContainers[i].SetEmpty(animate: true, SecondsBetweenContainers * i);
        Tween.Wait(PaintingSeconds, () => Managers.SoundManager.PlaySound("ColorPop_End"));
    }

    /// <summary>The clip of the show has come to its end.</summary>
    public void OnCutsceneAnimationDone()
    {
        if (IsCutscene)
            GiveReward();
    }

    protected override void OnGiveRewardComplete() => EndCutscene();

    private IEnumerator<Step> OnPlayCutscene()
    {
        IsCutscene = true;
        OweDust(RewardSize);
        StopGame();
        ToggleSlashTrail(false);
        HidesWayBack = true;
        foreach (var marker in CutsceneEmptyMarkers)
            marker.SetEmpty(true);
        for (var i = 0; i < Math.Min(CutsceneColoredMarkers.Count, _colorObjectives.Length); i++)
        {
            CutsceneColoredMarkers[i].SetColor(_colorObjectives[i]);
            if (CutsceneContainers.ElementAtOrDefault(i) is not { } container)
                continue;
            container.SetFill(1 - container.CurrentFill, animate: false);
            container.SetColor(_colorObjectives[i]);
        }

        foreach (var container in Containers())
            container.Animate(isIn: false, delay: 0);
        yield return Step.Seconds(_dialog?.LeftContainer.AnimateTime ?? 0);

        DestroyAllBalls();
        ToggleCutscene(true);
        Managers.MusicManager.StopMusic(MusicFadeSeconds);
        Managers.SoundManager.PlaySound("ColorPop_Payoff");
    }

    private void EndCutscene()
    {
        IsCutscene = false;
        CurrentRound = Math.Min(CurrentRound + 1, Math.Max(RoundSettings.Count - 1, 0));
        if (!_dialog.Exists())
            return;
        ToggleCutscene(false);
        Managers.MusicManager.PlayMusic(MusicId, MusicFadeSeconds);
        HidesWayBack = false;
        StartGame();
    }

    private void ToggleCutscene(bool isShown)
    {
        _dialog?.DialogGrp.ToggleCanvasGrp(!isShown, alpha: true, gameObj: true);
        GameGrp.ToggleCanvasGrp(!isShown, alpha: true, gameObj: true);
        CutsceneGrp.ToggleCanvasGrp(isShown, alpha: true, gameObj: true);
        (Collector.IsSwitchedOn, CharacterRef.Node.IsSwitchedOn) = (!isShown, isShown);
        CutsceneAnimator.SetBool("Play", isShown);
    }

    private IEnumerable<ColorPopContainer> Containers() =>
        _dialog == null
            ? []
            : ((ColorPopContainer[])[_dialog.LeftContainer, _dialog.RightContainer]).Where(container => container.Node.IsActive);
}
