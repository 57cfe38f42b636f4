namespace Pelmora.Frame.Tweens;

/// <summary>
/// A value that follows its target like a well damped spring: it arrives after about the smooth time and never swings past.
/// </summary>
public abstract class DampenedValue<T>(T initial, float smoothTime, float maxSpeed) where T : struct
{
    /// <summary>In seconds.</summary>
    public float SmoothTime { get; set; } = smoothTime;

    /// <summary>Per second; 0 sets no limit.</summary>
    public float MaxSpeed { get; set; } = maxSpeed;
    public T TargetValue { get; set; } = initial;
    public T CurrentValue { get; set; } = initial;
    public T Velocity { get; set; }
    public T CurrentVelocity => Velocity;

    /// <summary>Steps by the time of this frame and gives the new value.</summary>
    public T Update() => Update(TargetValue);
    public T Update(T target) => Update(target, App.Current.Clock.DeltaSeconds);

    /// <summary>Steps by this time. Under the same name as the others, a number could be taken for a target.</summary>
    public T UpdateBy(float seconds) => Update(TargetValue, seconds);

    public T Update(T target, float seconds)
    {
        TargetValue = target;
        if (seconds > 0)
            SmoothDamp(seconds);
        return CurrentValue;
    }

    protected abstract void SmoothDamp(float seconds);

    /// <summary>The farthest distance from the target that counts.</summary>
    private protected float Reach => (MaxSpeed == 0 ? float.MaxValue : MaxSpeed) * Math.Max(SmoothTime, 0.0001f);

    private protected (float Pull, float Decay) Spring(float seconds)
    {
        var pull = 2 / Math.Max(SmoothTime, 0.0001f);
        var x = pull * seconds;
        return (pull, 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x));
    }
}

public class DampenedFloat(float initial = 0, float smoothTime = 0.2f, float maxSpeed = 0)
    : DampenedValue<float>(initial, smoothTime, maxSpeed)
{
    protected override void SmoothDamp(float seconds) => SmoothDamp(TargetValue, seconds);

    private protected void SmoothDamp(float target, float seconds)
    {
        var (pull, decay) = Spring(seconds);
        var change = Math.Clamp(CurrentValue - target, -Reach, Reach);
        var step = (Velocity + pull * change) * seconds;
        var next = CurrentValue - change + (change + step) * decay;
        var hasArrived = target - CurrentValue > 0 == next > target;
        Velocity = hasArrived ? 0 : (Velocity - pull * step) * decay;
        CurrentValue = hasArrived ? target : next;
    }
}

/// <summary>Degrees that turn the shorter way. The value is never wrapped, so it may leave 0 to 360.</summary>
public sealed class DampenedAngle(float initial = 0, float smoothTime = 0.2f, float maxSpeed = 0)
    : DampenedFloat(initial, smoothTime, maxSpeed)
{
    protected override void SmoothDamp(float seconds)
    {
        var turn = TargetValue - CurrentValue;
        turn -= MathF.Floor(turn / 360) * 360;
        SmoothDamp(CurrentValue + (turn > 180 ? turn - 360 : turn), seconds);
    }
}

public sealed class DampenedVector3(Vector3 initial = default, float smoothTime = 0.2f, float maxSpeed = 0)
    : DampenedValue<Vector3>(initial, smoothTime, maxSpeed)
{
    protected override void SmoothDamp(float seconds)
    {
        var (pull, decay) = Spring(seconds);
        var change = CurrentValue - TargetValue;
        if (change.Length() > Reach)
            change *= Reach / change.Length();
        var step = (Velocity + pull * change) * seconds;
        var next = CurrentValue - change + (change + step) * decay;
        var hasArrived = Vector3.Dot(TargetValue - CurrentValue, next - TargetValue) > 0;
        Velocity = hasArrived ? Vector3.Zero : (Velocity - pull * step) * decay;
        CurrentValue = hasArrived ? TargetValue : next;
    }
}

public sealed class DampenedVector2(Vector2 initial = default, float smoothTime = 0.2f, float maxSpeed = 0)
    : DampenedValue<Vector2>(initial, smoothTime, maxSpeed)
{
    private readonly DampenedVector3 _inSpace = new();

    protected override void SmoothDamp(float seconds)
    {
        (_inSpace.SmoothTime, _inSpace.MaxSpeed) = (SmoothTime, MaxSpeed);
        (_inSpace.CurrentValue, _inSpace.Velocity) = (new(CurrentValue, 0), new(Velocity, 0));
        var next = _inSpace.Update(new(TargetValue, 0), seconds);
        (CurrentValue, Velocity) = (new(next.X, next.Y), new(_inSpace.Velocity.X, _inSpace.Velocity.Y));
    }
}
