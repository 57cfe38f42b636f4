/*
 * Blows while it is held, and for two seconds after a short tap. OnDown, OnUp and the drag
 * handlers all go through Switch, which drops a pending switch-off and toggles only when the state
 * differs. OnAnim and OffAnim build the tween sets that move the button and start or stop the
 * particles and the noise.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Pet.Dance;

/// <summary>A machine that blows fog or bubbles while it is held, and for a while after a tap.</summary>
public sealed class DanceEmitter : DanceTouchable
{
    private const float TapSeconds = 0.2f;
    private const float AfterTapSeconds = 2;
    private const float ButtonSeconds = 0.09f;
    private static readonly Vector3 ButtonTravel = new(0, 0, 0.3f);

    private Vector3 _buttonBasePos;
    private KivTween.Set? _waitTween;
    private double _pressTime;

    public required Node EmitterButton { get; set; }
    public required Particles EmitterEffects { get; set; }

    /// <summary>Heard while it blows.</summary>
    public required SoundSource Noise { get; set; }

    public override void OnDown(Vector2 position)
    {
        _pressTime = Clock.Seconds;
        Switch(on: true);
    }

    public override void OnUp(Vector2 position)
    {
        // A press shorter than 0.2 seconds is a tap: pressed at 10 and let go at 10.1, it blows
        // until 12.1 unless another touch comes first.
        if (Clock.Seconds - _pressTime >= TapSeconds)
        {
            Switch(on: false);
            return;
        }

        _waitTween?.Kill();
        _waitTween = Tween.Wait(AfterTapSeconds, () => Switch(on: false));
    }

    public override void OnTap(Vector2 position) { }

    public override void OnDragStart(Vector2 position)
    {
        base.OnDragStart(position);
        Switch(on: true);
    }

    public override void OnDragEnd(Vector2 position)
    {
        base.OnDragEnd(position);
        Switch(on: false);
    }

    protected override void OnStart()
    {
        // Read before Toggle, since both animations work out the button's place from it.
        _buttonBasePos = EmitterButton.LocalPosition;
        base.OnStart();
        Toggle();
    }

    protected override KivTween.Set OnAnim() => Animate(_buttonBasePos + ButtonTravel, () =>
    {
        EmitterEffects.Play();
        // Read at every start, so a changed sound setting counts from the next one.
        Noise.IsMuted = !Managers.SoundManager.SFXOn;
        Noise.Play();
    });

    protected override KivTween.Set OffAnim() => Animate(_buttonBasePos, () =>
    {
        EmitterEffects.Stop();
        Noise.Stop();
    });

    private KivTween.Set Animate(Vector3 buttonPlace, Action switched)
    {
        var set = Tween.CreateSet("AnimateEmitter");
        set.AddTrack(0).AddWait(0, switched);
        set.AddTrack(1).AddLocalMoveTo(EmitterButton, buttonPlace, ButtonSeconds, EaseType.EaseInOutBack);
        return set;
    }

    private void Switch(bool on)
    {
        // A wait left from an earlier tap would otherwise end a new hold too soon.
        _waitTween?.Kill();
        _waitTween = null;
        if (IsOn != on)
            Toggle();
    }
}
