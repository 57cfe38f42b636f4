namespace Pelmora.Activities.Arcade.RainbowRush.Meter;

/// <summary>Flies out of a crayon and into the meter, drawn out along its way.</summary>
public sealed class RainbowRushRainbowBall : Component
{
    private Vector2 _lastPos;

    public required Node Rect { get; set; }

    /// <summary>Swings out to the side while the ball itself goes straight to the meter.</summary>
    public required Node SubRect { get; set; }
    public required Image Sprite { get; set; }

    public void Eject(Vector2 force, Vector3 target, float time)
    {
        var baseScale = 0.05f * Chance.Range(0.65f, 1.4f);
        Rect.LocalScale = new(baseScale);
        _lastPos = SubPosition();
        var flight = Tween.CreateSet("Ball", End);
        var swing = flight.AddTrack(0);
        swing.AddLocalMoveTo(SubRect, new(force / baseScale, 0), 0.65f * time, EaseType.EaseOutQuad);
        swing.AddLocalMoveTo(SubRect, Vector3.Zero, 0.35f * time, EaseType.EaseInCubic);
        flight.AddTrack(1).AddMoveTo(Rect, target, time, EaseType.EaseInQuad);
        flight.AddTrack(2).AddStepFunction(_ => UpdatePosition(), time, EaseType.EaseInQuad);
        flight.AddTrack(3).AddScaleTo(Rect, 0.2f * baseScale, time, EaseType.EaseInSine);
        flight.Play();
    }

    private void End() => Node.Destroy();

    private Vector2 SubPosition() => SubRect.Position is var place ? new(place.X, place.Y) : default;

    private void UpdatePosition()
    {
        var here = SubPosition();
        var way = here - _lastPos;
        _lastPos = here;
        if (way == default)
            return;
        SubRect.LocalAngles = new(0, 0, MathF.Atan2(-way.X, way.Y) * 180 / MathF.PI);
        // Half as long again for each of its own lengths that it goes in a frame.
        SubRect.LocalScale = new(1, 1 + way.Length() / (SubRect.UseBox().Size.Y * Rect.WorldScale.Y) / 2, 1);
    }
}
