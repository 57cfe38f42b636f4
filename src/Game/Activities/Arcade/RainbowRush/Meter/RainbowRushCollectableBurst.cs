namespace Pelmora.Activities.Arcade.RainbowRush.Meter;

/// <summary>Throws coloured balls from a crayon to the meter.</summary>
public sealed class RainbowRushCollectableBurst : Component
{
    public required Template TemplateBall { get; set; }

    /// <summary>Fills the screen.</summary>
    public required Node CanvasRectTransform { get; set; }

    /// <summary>Balls for each crayon.</summary>
    public int Count { get; set; } = 6;

    /// <param name="start">In shares of the view.</param>
    /// <param name="destination">In the world.</param>
    public void Burst(Vector3 start, Vector3 destination, Color color)
    {
        var canvas = CanvasRectTransform.UseBox().Size;
        for (var i = 0; i < Count; i++)
        {
            var ball = TemplateBall.Spawn<RainbowRushRainbowBall>(Node);
            ball.Node.Name = $"Ball{i}";
            ball.Sprite.Color = color;
            ball.Node.IsSwitchedOn = true;
            ball.Rect.UseBox().Place = new((start.X - 0.5f) * canvas.X, (start.Y - 0.5f) * canvas.Y);
            var angle = Chance.Range(60f, 300) * MathF.PI / 180;
            var force = new Vector2(-MathF.Sin(angle), MathF.Cos(angle)) * Chance.Range(400, 900);
            ball.Eject(force, destination, 0.3f + 0.2f * Math.Clamp((float)i / Count, 0, 1));
        }
    }
}
