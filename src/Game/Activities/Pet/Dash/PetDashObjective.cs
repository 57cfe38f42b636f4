namespace Pelmora.Activities.Pet.Dash;

/// <summary>The place of one crayon in the bar.</summary>
public sealed class PetDashObjective : DialogModule
{
    private bool _completed;
    private Node? _fxSpawn;
    private KivTween.Set? _anim;

    // The pop with which it fills.
    public float AnimateScaleTo { get; set; } = 1.1f;
    public float AnimateTime { get; set; } = 0.3f;
    public EaseType AnimateEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>Seconds from the beginning of the effect until it fills.</summary>
    public float CompletedDelayTime { get; set; } = 0.28f;

    /// <summary>Seconds that the effect stays.</summary>
    public float CompletedFXTime { get; set; } = 1;

    public int FXSortOrder { get; set; } = 355;
    public required Image CrayonEmpty { get; set; }
    public required Image CrayonFill { get; set; }
    public required Node FXPos { get; set; }
    public required Template FXPrefab { get; set; }

    /// <summary>Which crayon of the round it shows.</summary>
    public int Index { get; set; }

    public void SetColor(Color color) => CrayonFill.Color = color;

    public void SetObjective(bool completed)
    {
        if (!completed)
        {
            KillAnimations();
            ShowFilled(false);
            _fxSpawn?.IsSwitchedOn = false;
        }
        else if (!_completed)
        {
            Run(PlayFX());
        }

        _completed = completed;
    }

    public void KillAnimations()
    {
        StopTasks();
        _anim?.Kill();
        Node.LocalScale = Vector3.One;
    }

    protected override void Initialize() => SpawnFX();

    private void SpawnFX()
    {
        _fxSpawn = FXPrefab.Spawn(FXPos);
        _fxSpawn.FindAll<Particles>(evenInactive: true).ForEach(particles => particles.Order = FXSortOrder);
    }

    private IEnumerator<Step> PlayFX()
    {
        _fxSpawn?.IsSwitchedOn = true;
        yield return Step.Seconds(CompletedDelayTime);
        _anim = Tween.CreateSet("Scale");
        var track = _anim.AddTrack(0);
        track.AddScaleTo(Node, AnimateScaleTo, AnimateTime / 2, AnimateEase);
        track.AddScaleTo(Node, 1, AnimateTime / 2, AnimateEase);
        _anim.Play();
        ShowFilled(true);
        yield return Step.Seconds(CompletedFXTime - CompletedDelayTime);
        _fxSpawn?.IsSwitchedOn = false;
    }

    private void ShowFilled(bool isFilled) => (CrayonEmpty.Node.IsSwitchedOn, CrayonFill.Node.IsSwitchedOn) = (!isFilled, isFilled);
}
