/*
 * Opens the filled mould, saves the figure and leaves for the gallery. Start runs
 * BreakOpenTargetMold, which makes the hidden figure, shakes the mould, starts the saving
 * alongside, and after the shaking swaps the mould for the figure. A tap on the figure or the end
 * of the waiting calls ExitToGallery, whichever comes first. The cast data is one shared object:
 * SaveMoldCast writes the index into it and ExitToGallery reads it from there, so saving has to
 * start before the child can leave.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>The mould falls apart, and what was in it is saved and goes to its shelf.</summary>
public sealed class RevealStep(MoldMakerLocation works, MoldMotion motion) : MoldMakerStep(works)
{
    [NamesLocation] private const string Gallery = "MoldGallery";
    [NamesText] private const string NotSavedText = "cast-not-saved";
    private const float CastColliderGrowth = 3;

    private bool _exitingToGallery;
    private MoldMakerMoldCast? _moldCast;

    public override void Start()
    {
        Works.HidesWayBack = true;
        Works.ToggleButtons(restart: false, done: false);
        Works.Run(BreakOpenTargetMold());
    }

    public override void OnTap(Vector2 position)
    {
        var touched = Works.EnvCamera.CheckTouch(position, Layers.All, 150)?.Collider.Node;
        if (_moldCast.Exists() && touched?.FindInParents<MoldMakerMoldCast>() == _moldCast)
            ExitToGallery();
    }

    private IEnumerator<Step> BreakOpenTargetMold()
    {
        if (!Works.TargetMold.Exists() || Works.MoldCastData is not { } data)
            yield break;
        var mold = Works.TargetMold;
        mold.ColliderRef.Enabled = false;
        // Made while the mould still exists, because it copies the mould's place and tilt; it
        // stays hidden until the mould is gone.
        var cast = _moldCast ??= CreateCast(mold, data);
        cast.Node.IsSwitchedOn = false;
        motion.ShakeMold(mold, Works.MoldCastRevealBreakTime);
        var light = Works.MoldCastRevealFX.Spawn(mold.Node);
        light.LocalRotation = Quaternion.Identity;
        Managers.SoundManager.PlaySound("MoldMaker_Molds_Break_Reveal");
        // Whoever closes the game before the figure is seen finds it in the gallery.
        Works.Run(SaveMoldCast(data));
        yield return Step.Seconds(Works.MoldCastRevealBreakTime);

        motion.StopShaking();
        for (var i = 0; i < 3; i++)
            Works.SpawnEffect(Works.BreakFX, mold.Node.Position);
        // The light hangs on the mould and would be destroyed with it.
        light.SetParent(null);
        mold.Node.Destroy();
        Works.TargetMold = null;
        cast.Node.IsSwitchedOn = true;
        motion.FloatAnimateMold(cast.Node);
        cast.ColliderRef.Size *= CastColliderGrowth;
        // For 2 seconds the figure cannot be tapped, so quick taps on the mould do not lead away
        // at once.
        cast.ColliderRef.Enabled = false;
        yield return Step.Seconds(2);

        cast.ColliderRef.Enabled = true;
        yield return Step.Seconds(5);
        // Does nothing if a tap has led away already; otherwise the game leaves 7 seconds after
        // the figure appeared.
        ExitToGallery();
    }

    private MoldMakerMoldCast CreateCast(MoldMakerMold mold, MoldMakerCastData data)
    {
        var cast = Works.MoldCastPrefab.Spawn<MoldMakerMoldCast>();
        cast.Show(data);
        cast.SetSpriteOrder(Works.CastOrder);
        cast.Node.LocalScale = new(Works.MoldCastScale);
        (cast.Node.Position, cast.Node.Rotation) = (mold.Node.Position, mold.Node.Rotation);
        cast.Align(MoldMakerMoldCastAlign.Center);
        return cast;
    }

    private IEnumerator<Step> SaveMoldCast(MoldMakerCastData cast)
    {
        var trophies = SaveUtil.Trophies;
        // Read before the trophy is added and written back after, so the count rises by exactly
        // one. The same number is the figure's index: after 4 trophies it is 5.
        var count = trophies.TrophyCount + 1;
        (cast.Index, cast.Date) = (count, Managers.TimeManager.UtcNow.Ticks);
        trophies.AddTrophy(cast);
        trophies.TrophyCount = count;
        Works.KeepIdForOthers(cast.Id);
        Signal.Send(SignalType.ActivityComplete, "MoldMakerGame");
        yield return Step.Through(Managers.SaveManager.SaveAndMoveOn());
        // What the disk has refused is marked as changed again within the same frame, and goes along with the next save.
        yield return Step.EndOfFrame;
        if (trophies.IsDirty)
            GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NotSavedText), canvas: "ForegroundDialog");
    }

    private void ExitToGallery()
    {
        // The tap and the timer can both come here, and only the first may send the signal and
        // leave.
        if (_exitingToGallery || Works.MoldCastData is not { } cast)
            return;
        _exitingToGallery = true;
        Signal.Send(SignalType.MiniGameRoundFinished, true);
        Managers.LocationManager.SetDestinationData(DestinationKey.CreatedCastIndex, cast.Index);
        var whereTo = Managers.LocationManager.GetCurrentLocationStateSave().Take(DestinationKey.BackOverride);
        // A stored way back, if it is not empty, goes before the gallery.
        Works.LeaveTo(whereTo.Length > 0 ? whereTo : Gallery);
    }
}
