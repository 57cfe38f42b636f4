/*
 * Opens and closes the locker by touch, moving the camera and switching the ambience along with
 * it, and runs the task that colours it. UpdateVisuals shuts the locker, takes it out of use and
 * shows the colour dialog; SelectColor paints each pick, and OnNext leaves through the room's
 * GoAndPlay for the stickers. The chosen colour is recorded only when that departure succeeds, and
 * OnCreated reads it back together with the page's thumbnail. Open and Close work only while
 * CanMove holds, and picks count only while _colorSelection is set.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>
/// The locker in the middle of the room. A touch opens and closes it, and the first day's task gives it a colour and stickers,
/// which it wears from then on.
/// </summary>
public sealed partial class RaredIveraLocker : Component
{
    /// <summary>In the misc record: RRGGBB.</summary>
    private const string ColorKey = "RaredIveraLockerColor2023";

    /// <summary>In the misc record: it was opened once.</summary>
    private const string Opened = "RaredIvera2023FTUE2";
    [NamesEntry<ColoringPagesData>(nameof(ColoringPagesData.Pages))] private const string Page = "RaredIvera_Locker";

    private Color _color = Color.White;
    private string? _ambienceSoundInstance;
    private ColorSelection_Ctrl? _colorSelection;
    private bool _playedLockerInstruction;

    public required Animator Animator { get; set; }

    /// <summary>All that takes on the colour.</summary>
    public required IReadOnlyList<Drawable> Renderers { get; set; }

    /// <summary>Goes on from the colour to the stickers.</summary>
    public required Node NextButton { get; set; }

    /// <summary>The front: its first material has the colour, its second one the stickers.</summary>
    public required Drawable TextureRenderer { get; set; }
    public required FX_LockerReveal FxLocker { get; set; }

    /// <summary>It answers a touch.</summary>
    public bool Operable { get; set; } = true;

    /// <summary>The child has seen it from inside, and was told what to do there.</summary>
    public static bool WasOpened => !string.IsNullOrEmpty(SaveUtil.Misc.DataSet.GetValue(Opened));

    private static RaredIveraLocation? Hub => Managers.LocationManager.GetCurrentLocation<RaredIveraLocation>();
    /// <summary>
    /// False also when another location is current, since Hub is null then; Open relies on this for
    /// its Hub! below.
    /// </summary>
    private bool CanMove => Operable && Hub is { FirstTaskAvailable: true };

    public void Open()
    {
        if (!CanMove)
            return;
        FxLocker.ExteriorFXStop();
        // Only the first opening explains things. The record is written in the same branch, so
        // that later openings, on later visits too, skip the words and the effect.
        if (!WasOpened)
        {
            Hub!.PlaySoundQueued("RaredIvera_FTUE2");
            if (Hub.HasTask)
                Hub.PlaySoundQueued("RaredIvera_Task1Reveal");
            RaredIveraLocation.Remember(Opened, "TRUE");
            FxLocker.InteriorFX();
        }

        // Clears the instance as well, which is how CloseRoutine knows that it has to start the
        // ambience again.
        StopAmbience();
        PanCameraX(33);
        // A Close that the animator has not taken up yet could otherwise still fire after this
        // Open.
        Animator.ResetAllTriggers();
        Managers.SoundManager.PlaySound("LockerRocker_Transition_In");
        Animator.SetTrigger("Open");
    }

    public void Close() => Run(CloseRoutine(byTouch: true));

    public IEnumerator<Step> CloseRoutine(bool byTouch)
    {
        if (!CanMove)
            yield break;
        if (_ambienceSoundInstance == null)
            PlayAmbience();
        var pan = PanCameraX(0);
        Animator.ResetAllTriggers();
        Managers.SoundManager.PlaySound("LockerRocker_Transition_Out_No_Bell");
        Animator.SetTrigger("Close");
        yield return Step.After(pan);
        // The hint comes once for each instance of this component, and only after a touch: the
        // task closes the locker too, and has words of its own.
        if (!byTouch || _playedLockerInstruction)
            yield break;
        _playedLockerInstruction = true;
        Hub?.PlaySoundQueued("RaredIvera_LockerTap");
    }

    /// <summary>The locker's own task: first a colour, then stickers.</summary>
    public void UpdateVisuals()
    {
        // CloseRoutine gives up when Operable is false, so it is started before that is cleared.
        Run(CloseRoutine(byTouch: false));
        Operable = false;
        Run(PanCameraYRoutine(-10));
        Run(PanCameraZRoutine(500));
        Hub?.HidesWayBack = true;
        Managers.DialogManager.ShowAsync<ColorSelection_Ctrl>("ColorSelectionDialog", "Standard", loaded: SetupColors);
        Managers.SoundManager.PlaySound("RaredIvera_Task1Color");
    }

    public void SetupColors(ColorSelection_Ctrl? dialog)
    {
        _colorSelection = dialog;
        dialog?.SetColorSet(ColorSelection_Ctrl.ColorSet.Glow, "EggColor_Swatch", 108);
    }

    public void SelectColor(Color color)
    {
        if (_colorSelection == null)
            return;
        Managers.SoundManager.PlaySound("Hatchery_ChangeColor");
        // The colour goes first, because ApplyTexture(null) tints the front with _color.
        SetColor(color);
        ApplyTexture(null);
        NextButton.IsSwitchedOn = true;
    }

    public void OnNext()
    {
        if (_colorSelection == null || Hub is not { } hub)
            return;
        _colorSelection = null;
        Managers.SoundManager.PlaySound("RaredIvera_Task1Sticker");
        NextButton.IsSwitchedOn = false;
        Managers.DialogManager.Remove("ColorSelectionDialog");
        Signal.Send(SignalType.ActivityComplete, "Coloring");
        var color = _color;
        hub.GoAndPlay(new(ActivityLauncherType.Coloring)
        {
            ContentID = Page,
            LocationChangeCallback = success =>
            {
                // Without success the earlier record stays; GoAndPlay adds its own callback behind
                // this one, which makes the room usable again.
                if (success)
                    Keepsake.RememberWithDrawing(ColorKey, color);
            },
            DestinationData = new(Keepsake.StickerSheet(hub, _color))
            {
                [DestinationKey.SaveToPng] = "true",
                [DestinationKey.ClearBackgroundForSerialization] = "true",
            },
        });
    }

    public void SetColor(Color color)
    {
        _color = color;
        foreach (var material in Renderers.SelectMany(renderer => renderer.OwnMaterials()))
            material.Set("_Color", color);
        TextureRenderer.OwnMaterials()[0].Set("_Color", color);
    }

    /// <summary>
    /// A picture is painted with white, so that it keeps its own colours; without one the plain
    /// _color is used.
    /// </summary>
    public void ApplyTexture(Texture? texture) =>
        Keepsake.Paint(TextureRenderer.OwnMaterials()[1], texture, texture == null ? _color : Color.White);

    protected override void OnCreated()
    {
        if (!Keepsake.IsGameUp)
            return;
        Listen(SignalType.SelectPlainColor, SelectColor);
        if (Keepsake.ReadColor(ColorKey) is { } color)
        {
            SetColor(color);
            ApplyTexture(null);
        }

        // Comes after the plain colour, so that a saved drawing replaces it on the front.
        if (Managers.ArtOrganizer.GetPage(Page)?.SaveThumb is { } thumbnail)
            ApplyTexture(thumbnail.Texture);
    }

    protected override void OnStart() => Run(Begin());

    protected override void OnDestroyed()
    {
        if (_colorSelection != null)
            Managers.DialogManager.Remove("ColorSelectionDialog");
    }

    private IEnumerator<Step> Begin()
    {
        yield return Step.Until(() => Keepsake.IsGameUp);
        yield return Step.Through(Managers.SoundManager.LoadAudioBundle("audio/events/lockerrocker"));
        PlayAmbience();
        // Move waits as long once more: after 0.15 + 0.15 seconds the camera travels for 0.5, and
        // is there about 0.8 seconds after the ambience began.
        yield return Step.Seconds(CameraDelaySeconds);
        Run(PanCameraZRoutine(440));
        // A pan to the side that a touch has started goes on: an opening on its way to 33 is not
        // pulled back to 0.
        if (_pan is not { Running: true })
            PanCameraX(0);
        Run(RotateCameraYRoutine(180));
    }

    private void PlayAmbience() => _ambienceSoundInstance = this.PlayOwnSound("LockerRocker_Ambience");

    private void StopAmbience()
    {
        if (_ambienceSoundInstance is { } playing)
            Managers.SoundManager.StopSound(playing);
        _ambienceSoundInstance = null;
    }
}
