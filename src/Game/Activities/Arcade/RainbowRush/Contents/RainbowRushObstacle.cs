namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>Swings or spins across the slide, and costs paint once when the pet runs into it.</summary>
public class RainbowRushObstacle : Component, IMetByRunner
{
    private const float SwingDegrees = 30;

    private bool _isTriggered;
    private float _speed;
    private float _time;

    /// <summary>Turns about its own x axis, which lies along the track.</summary>
    public required Node RotationTransform { get; set; }
    public bool CanMove { get; set; } = true;

    /// <summary>It swings instead of going round.</summary>
    public bool PingPong { get; set; }
    public float PingPongRange { get; set; } = SwingDegrees;
    public float MinSpeed { get; set; } = 1;
    public float MaxSpeed { get; set; } = 2;
    public float Direction { get; set; } = 1;
    public IReadOnlyList<Drawable> Renderers { get; set; } = [];

    /// <summary>Gives it a beginning, a speed and a direction by chance.</summary>
    public virtual void Setup(int difficulty)
    {
        _time = Chance.Range(0f, 5 * difficulty);
        var speed = Chance.Range(MinSpeed, MaxSpeed);
        _speed = Math.Clamp(0.5f * speed * difficulty, speed, Math.Max(2 * MaxSpeed, speed));
        var direction = MathF.Round(Direction * Chance.Range(-1f, 1));
        Direction = direction == 0 ? 1 : direction;
    }

    public void SetFogTexture(Texture fogTexture) => Tints.SetFogTexture(Renderers, fogTexture);

    public void OnRunnerEnter()
    {
        if (_isTriggered)
            return;
        _isTriggered = true;
        Signal.Send(SignalType.RainbowRushObstacle, this);
    }

    protected override void Update()
    {
        if (!CanMove)
            return;
        AddTime();
        Turn(PingPong ? Swing(SwingDegrees) : _time % 360);
    }

    protected void AddTime() => _time += Clock.DeltaSeconds * _speed * Direction;

    /// <summary>Softly up for a unit of time, and down for the next.</summary>
    protected float Swing(float range)
    {
        var there = MathF.Abs(_time % 2);
        there = there > 1 ? 2 - there : there;
        return -range + 2 * range * (there * there * (3 - 2 * there));
    }

    protected void Turn(float degrees) => RotationTransform.LocalAngles = new(degrees, 0, 0);
}
