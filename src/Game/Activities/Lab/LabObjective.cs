namespace Pelmora.Activities.Lab;

/// <summary>The mark of something that is still to be done in a round. It pops and sparkles when it is.</summary>
public abstract class LabObjective : DialogModule
{
    private KivTween.Set? _anim;
    private Node? _fxSpawn;

    public float AnimateScaleTo { get; set; } = 1.2f;
    public float AnimateTime { get; set; } = 0.5f;
    public EaseType AnimateEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>Seconds from the beginning of the effect until the mark changes.</summary>
    public float CompletedDelayTime { get; set; } = 0.5f;

    /// <summary>Seconds that the effect stays.</summary>
    public float CompletedFXTime { get; set; } = 1.2f;
    public required Image Completed { get; set; }
    public required Node FXPos { get; set; }
    public required Template FXPrefab { get; set; }

    /// <summary>Which one of the round it stands for.</summary>
    public int Index { get; set; } = -1;

    /// <summary>What shows until it is done.</summary>
    protected abstract Image OpenMark { get; }

    public void SetObjective(bool completed)
    {
        KillAnimations();
        if (completed)
        {
            Run(PlayFX());
            return;
        }

        Show(isCompleted: false);
        _fxSpawn?.IsSwitchedOn = false;
    }

    public void KillAnimations()
    {
        StopTasks();
        _anim?.Kill();
        Node.LocalScale = Vector3.One;
    }

    private IEnumerator<Step> PlayFX()
    {
        _fxSpawn ??= FXPrefab.Spawn(FXPos);
        _fxSpawn.IsSwitchedOn = true;
        yield return Step.Seconds(CompletedDelayTime);
        _anim = Tween.CreateSet("Scale");
        var track = _anim.AddTrack(0);
        track.AddScaleTo(Node, AnimateScaleTo, AnimateTime / 2, AnimateEase);
        track.AddScaleTo(Node, 1, AnimateTime / 2, AnimateEase);
        _anim.Play();
        Show(isCompleted: true);
        yield return Step.Seconds(CompletedFXTime - CompletedDelayTime);
        _fxSpawn.IsSwitchedOn = false;
    }

    private void Show(bool isCompleted) => (OpenMark.Node.IsSwitchedOn, Completed.Node.IsSwitchedOn) = (!isCompleted, isCompleted);
}
