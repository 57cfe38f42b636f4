namespace Pelmora.Progression.Rewards;

/// <summary>One drop of creativity dust. It swings out on its way to the meter, and is drawn long by its speed.</summary>
public sealed class RainbowBall : Component
{
    private Vector3 _lastPosition;
    private float _colorOffset;

    public required Node Rect { get; set; }

    /// <summary>Flies out and back, while the whole goes straight.</summary>
    public required Node SubRect { get; set; }
    public required Image Image { get; set; }
    public required Gradient Grad { get; set; }

    /// <param name="target">in the world</param>
    public void Eject(Vector2 push, Vector3 target, float seconds)
    {
        var baseScale = Chance.Range(0.65f, 1.4f);
        (_colorOffset, Rect.LocalScale, _lastPosition) = (Chance.Value, new(baseScale), SubRect.Position);

        var set = Tween.CreateSet("Ball", Node.Destroy);
        set.AddTrack(1).AddLocalMoveTo(SubRect, new(push, 0), 0.65f * seconds, EaseType.EaseOutQuad);
        set.AddTrack(1).AddLocalMoveTo(SubRect, Vector3.Zero, 0.35f * seconds, EaseType.EaseInCubic);
        set.AddTrack(2).AddMoveTo(Rect, target, seconds, EaseType.EaseInQuad);
        set.AddTrack(3).AddScaleTo(Rect, 0.4f * baseScale, seconds, EaseType.EaseInSine);
        set.AddTrack(4).AddStepFunction(Streak, seconds, EaseType.Linear);
        set.Play();
    }

    private void Streak(float progress)
    {
        var way = SubRect.Position - _lastPosition;
        _lastPosition = SubRect.Position;
        if (way != Vector3.Zero)
            SubRect.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(-way.X, way.Y)));
        SubRect.LocalScale = new(1, 1 + way.Length() / 2, 1);
        Image.Color = Grad.At((_colorOffset + progress) % 1);
    }
}
