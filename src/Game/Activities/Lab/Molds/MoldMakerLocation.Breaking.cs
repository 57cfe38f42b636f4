/*
 * Counts the taps that crack the filled mould, then swaps it for the finished cast, saves that and
 * leaves for the gallery. TapMold adds cracks until BreakMoldAmount is reached and calls NextStep;
 * StartReveal runs BreakOpenTargetMold, which plays out the rest on a timer. TargetMold is the
 * mould chosen while casting, and MoldCastData describes the cast throughout. Both a tap on the
 * cast and the end of the timer lead to ExitToGallery, which lets the first one through.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>The mould cracks open, and what was in it is saved and goes to its shelf.</summary>
public sealed partial class MoldMakerLocation
{
    [NamesLocation] private const string Gallery = "MoldGallery";
    [NamesText] private const string NotSavedText = "cast-not-saved";
    private const int LastBreakClip = 3;
    private const float CastColliderGrowth = 3;

    private int _moldBreakAmount;
    private bool _exitingToGallery;
    private MoldMakerMoldCast? _moldCast;

    /// <summary>In taps.</summary>
    public int BreakMoldAmount { get; set; } = 5;
    public float BreakMoldShakeTime { get; set; } = 0.5f;

    /// <summary>In tenths of a second that each move takes, the other way round.</summary>
    public float BreakMoldShakeFrequency { get; set; } = 3;
    public float BreakMoldShakeIntensity { get; set; } = 0.2f;
    public bool BreakMoldShakeX { get; set; } = true;
    public bool BreakMoldShakeY { get; set; } = true;
    public float MoldCastRevealBreakTime { get; set; } = 1.9f;
    public float MoldCastScale { get; set; } = 0.75f;
    public float MoldCastAnimateYAmount { get; set; } = 1;
    public float MoldCastAnimateTime { get; set; } = 1;

    public required Node BreakGrp { get; set; }
    public required Template BreakFX { get; set; }
    public required MoldMakerMoldBreakBG BreakBG { get; set; }
    public required Template BreakRingFX { get; set; }
    public required Template MoldCastPrefab { get; set; }
    public required Template MoldCastRevealFX { get; set; }

    private void StartBreak()
    {
        BreakGrp.IsSwitchedOn = true;
        ToggleButtons(restart: false, done: false);
        _moldBreakAmount = 0;
        DestroyAllEffects();
        ShowOnboardingStep(MoldMakerOnboardingStep.TapBreak, 0.5f);
    }

    private void StopBreak()
    {
        _animateMold?.Kill();
        DestroyAllEffects();
    }

    private void TapMold(Vector2 position)
    {
        // Once the count is full, further taps do nothing, so NextStep isn't called again from
        // here.
        if (_moldBreakAmount >= BreakMoldAmount || !TargetMold.Exists() || EnvCamera.CheckRay<MoldMakerMold>(position) != TargetMold)
            return;
        if (_moldBreakAmount == 0)
            Say("MoldMaker_Step5_KeepTapping");

        Hints.Complete(MoldMakerOnboardingStep.TapBreak);
        // The sound gets the count before this tap, starting at 0, while the crack below gets the
        // count after it.
        Managers.SoundManager.PlaySound("MoldMaker_Molds_Break", _moldBreakAmount++);
        ShakeMold(TargetMold, BreakMoldShakeTime);
        SpawnEffect(BreakFX, TargetMold.Node.Position);
        // Without the cast to float, whole numbers would divide to 0 until the last tap. The
        // second of 5 taps gives 0.4.
        TargetMold.SetCrackAmount(_moldBreakAmount / (float)BreakMoldAmount);
        if (_moldBreakAmount < BreakMoldAmount)
        {
            ShowOnboardingStep(MoldMakerOnboardingStep.TapBreak, SecondsBeforeHintAgain);
            return;
        }

        Managers.SoundManager.PlaySound("MoldMaker_Molds_Break", LastBreakClip);
        NextStep();
    }

    private void ShakeMold(MoldMakerMold mold, float seconds)
    {
        _animateMold?.Kill();
        _animateMold = Keep(Tween.CreateSet("ShakeMold"));
        var (way, rest, stepSeconds) = (_animateMold.AddTrack(0), mold.Node.LocalPosition, 0.1f / BreakMoldShakeFrequency);
        // At frequency 3 a step takes 0.033 seconds, so 0.5 seconds need 15 steps. The small
        // amount taken off keeps a quotient just above 15 from being rounded up to 16.
        foreach (var (offset, share) in new Tremor(BreakMoldShakeX, BreakMoldShakeY).Steps((int)MathF.Ceiling(seconds / stepSeconds - 1e-3f)))
            way.AddLocalMoveTo(mold.Node, rest + new Vector3(offset * BreakMoldShakeIntensity, 0), stepSeconds * share, EaseType.Linear);
        _animateMold.Play();
    }

    private void StartReveal()
    {
        ToggleNavigation(false);
        ToggleButtons(restart: false, done: false);
        Run(BreakOpenTargetMold());
    }

    private IEnumerator<Step> BreakOpenTargetMold()
    {
        if (!TargetMold.Exists() || MoldCastData == null)
            yield break;
        var mold = TargetMold;
        mold.ColliderRef.Enabled = false;
        // Made while the mould is still there, because it takes over the mould's position and
        // rotation. It stays hidden until the mould is gone.
        var cast = _moldCast ??= CreateCast(mold, MoldCastData);
        cast.Node.IsSwitchedOn = false;
        ShakeMold(mold, MoldCastRevealBreakTime);
        var light = MoldCastRevealFX.Spawn(mold.Node);
        light.LocalRotation = Quaternion.Identity;
        Managers.SoundManager.PlaySound("MoldMaker_Molds_Break_Reveal");
        // Whoever closes the game before the figure is seen finds it in the gallery.
        Run(SaveMoldCast(MoldCastData));
        yield return Step.Seconds(MoldCastRevealBreakTime);

        // The shaking must end before the node that it moves is destroyed.
        _animateMold?.Kill();
        for (var i = 0; i < 3; i++)
            SpawnEffect(BreakFX, mold.Node.Position);
        // The light hangs on the mould and would be destroyed with it.
        light.SetParent(null);
        mold.Node.Destroy();
        // From here on TapMold finds no mould and ignores taps.
        TargetMold = null;
        cast.Node.IsSwitchedOn = true;
        FloatAnimateMold(cast.Node);
        // A collider three times the size is easier to hit. It stays off for 2 seconds, so that a
        // child still tapping doesn't leave before seeing the cast; 5 seconds later the way out
        // opens by itself.
        cast.ColliderRef.Size *= CastColliderGrowth;
        cast.ColliderRef.Enabled = false;
        yield return Step.Seconds(2);

        cast.ColliderRef.Enabled = true;
        yield return Step.Seconds(5);
        ExitToGallery();
    }

    private MoldMakerMoldCast CreateCast(MoldMakerMold mold, MoldMakerCastData data)
    {
        var cast = MoldCastPrefab.Spawn<MoldMakerMoldCast>();
        cast.Show(data);
        cast.SetSpriteOrder(BreakBG.BGSpriteOrder + CastOrderAboveBackground);
        cast.Node.LocalScale = new(MoldCastScale);
        (cast.Node.Position, cast.Node.Rotation) = (mold.Node.Position, mold.Node.Rotation);
        cast.Align(MoldMakerMoldCastAlign.Center);
        return cast;
    }

    private IEnumerator<Step> SaveMoldCast(MoldMakerCastData cast)
    {
        var trophies = SaveUtil.Trophies;
        // Numbers start at 1, since the gallery takes anything lower to mean that no cast is new.
        var count = trophies.TrophyCount + 1;
        (cast.Index, cast.Date) = (count, Managers.TimeManager.UtcNow.Ticks);
        trophies.AddTrophy(cast);
        trophies.TrophyCount = count;
        KeepIdForOthers(cast.Id);
        yield return Step.Through(Managers.SaveManager.SaveAndMoveOn());
        // What the disk has refused is marked as changed again within the same frame, and goes along with the next save.
        yield return Step.EndOfFrame;
        if (trophies.IsDirty)
            GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NotSavedText), canvas: "ForegroundDialog");
    }

    private void TapCast(Vector2 position)
    {
        // The touched collider may sit on a part of the cast, so the search goes up through its
        // parents.
        if (_moldCast.Exists() && EnvCamera.CheckTouch(position, Layers.All, 150)?.Collider.Node.FindInParents<MoldMakerMoldCast>() == _moldCast)
            ExitToGallery();
    }

    private void ExitToGallery()
    {
        // A tap may come before the timer runs out. Without this guard the signals would be sent
        // twice.
        if (_exitingToGallery || MoldCastData == null)
            return;
        _exitingToGallery = true;
        Signal.Send(SignalType.MiniGameRoundFinished, true);
        Signal.Send(SignalType.ActivityComplete, "MoldMakerGame");
        // SaveMoldCast has set this number. It must be handed over before leaving, because the
        // gallery reads it on entering.
        Managers.LocationManager.SetDestinationData(DestinationKey.CreatedCastIndex, MoldCastData.Index);
        // A place named in BackOverride goes before the gallery; an empty one leaves the gallery
        // as the goal.
        var whereTo = Managers.LocationManager.GetCurrentLocationStateSave().Take(DestinationKey.BackOverride);
        LeaveTo(whereTo.Length > 0 ? whereTo : Gallery);
    }
}
