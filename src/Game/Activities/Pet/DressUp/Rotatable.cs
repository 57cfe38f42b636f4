using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Pet.DressUp;

/// <summary>A turntable, which a finger turns about its upright axis.</summary>
public sealed class Rotatable : Component
{
    private const float AutoDegreesPerSecond = 10;

    private float _pauseRotateTimer;
    private KivTween.Set? _showing;

    /// <summary>It goes round by itself while nobody turns it.</summary>
    public bool AutoRotate { get; set; }

    /// <summary>Degrees for each unit of a drag.</summary>
    public float RotateDragModifier { get; set; } = 1;

    public void Drag(Vector2 delta)
    {
        _pauseRotateTimer = 1;
        _showing?.Kill();
        Turn(RotateDragModifier * delta.X);
    }

    public void OnDrag(PointerEvent pointer) => Drag(-pointer.Movement);

    public void TurnToFront()
    {
        _showing?.Kill();
        Node.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Goes round once, and rests half-way.</summary>
    public void ShowBack()
    {
        if (_showing is { Active: true })
            return;
        var round = Begin();
        TurnTo(round, Angle, 180);
        round.AddWait(1.3f);
        TurnTo(round, 180, 360);
        _showing!.Play();
    }

    /// <summary>Comes back from wherever a finger has left it.</summary>
    public void ShowFront()
    {
        if (_showing is { Active: true } || Node.Forward.Z > 0.5f)
            return;
        TurnTo(Begin(), Angle, Angle < 180 ? 0 : 360);
        _showing!.Play();
    }

    protected override void Update()
    {
        if (!AutoRotate)
            return;
        _pauseRotateTimer -= Clock.DeltaSeconds;
        if (_pauseRotateTimer <= 0)
            Turn(AutoDegreesPerSecond * Clock.DeltaSeconds);
    }

    private float Angle => Angles.Of(Node.LocalRotation).Y;

    private KivTween.Track Begin() => (_showing = Tween.CreateSet("ShowSide")).AddTrack(0);

    private void TurnTo(KivTween.Track track, float from, float to) =>
        track.AddStepFunction(share => Face(float.Lerp(from, to, share)), 0.7f, EaseType.EaseInOutQuad);

    private void Turn(float degrees) => Face(Angle + degrees);
    private void Face(float degrees) => Node.LocalRotation = Angles.Turn(0, degrees, 0);
}
