namespace Pelmora.Activities;

/// <summary>The mark of something that is still to be done in a round. It pops and sparkles when it is.</summary>
public abstract class ObjectiveMark : DialogModule
{
    public float AnimateScaleTo { get; set; } = 1.2f;
    public float AnimateTime { get; set; } = 0.5f;
    public EaseType AnimateEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>Seconds from the beginning of the effect until the mark changes.</summary>
    public float CompletedDelayTime { get; set; } = 0.5f;

    /// <summary>Seconds that the effect stays.</summary>
    public float CompletedFXTime { get; set; } = 1.2f;
    public required Node FXPos { get; set; }
    public required Template FXPrefab { get; set; }

    /// <summary>Which one of the round it stands for.</summary>
    public int Index { get; set; } = -1;

    /// <summary>What shows until it is done, and from then on.</summary>
    protected abstract (Image Open, Image Done) Marks { get; }

    /// <summary>Made once, and switched on while it plays.</summary>
    protected Node? Effect { get; private set; }

    public void KillAnimations()
    {
        StopTasks();
        Tween.KillAll();
        Node.LocalScale = Vector3.One;
    }

    protected void ShowOpen()
    {
        KillAnimations();
        Show(isDone: false);
        Effect?.IsSwitchedOn = false;
    }

    protected IEnumerator<Step> PlayFX()
    {
        if (Effect == null)
            SpawnFX();
        Effect?.IsSwitchedOn = true;
        yield return Step.Seconds(CompletedDelayTime);
        var pop = Tween.CreateSet("Scale");
        var track = pop.AddTrack(0);
        track.AddScaleTo(Node, AnimateScaleTo, AnimateTime / 2, AnimateEase);
        track.AddScaleTo(Node, 1, AnimateTime / 2, AnimateEase);
        pop.Play();
        Show(isDone: true);
        yield return Step.Seconds(CompletedFXTime - CompletedDelayTime);
        Effect?.IsSwitchedOn = false;
    }

    protected virtual void SpawnFX() => Effect = FXPrefab.Spawn(FXPos);

    private void Show(bool isDone) => (Marks.Open.Node.IsSwitchedOn, Marks.Done.Node.IsSwitchedOn) = (!isDone, isDone);
}
