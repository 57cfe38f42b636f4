namespace Pelmora.Presentation.Carousels;

/// <summary>A thing that can be lifted out of its row. Its shadow stays there, paler the higher the thing is.</summary>
public abstract class LiftableModule : InfiniteScrollModule
{
    private const float ShadowFadeHeight = 100;
    private const float ReturnSeconds = 0.15f;

    /// <summary>Eager fingers tap twice, and what has just been put on would come off again.</summary>
    private const float SecondTapSeconds = 1;

    private Vector2 _originalShadowPos;
    private Color _originalShadowColor;
    private double _tappedAt = double.NegativeInfinity;

    public required Image Fill { get; set; }

    /// <summary>The mark of what is in use.</summary>
    public required Image Selected { get; set; }
    public required Image Shadow { get; set; }

    public override void Reset() { }

    public override void OnDrag(Vector2 position, Vector2 movement) => UpdateShadow();

    public override void ReturnToDrawer()
    {
        if (IsSelected)
            return;
        Shadow.Node.IsSwitchedOn = true;
        Tween.StepFunction(_ => UpdateShadow(), ReturnSeconds, EaseType.Linear, UpdateShadow);
    }

    /// <summary>To be asked at each tap by what a second one would take away.</summary>
    protected bool IsTappedTwice()
    {
        var isSecond = Clock.Seconds - _tappedAt < SecondTapSeconds;
        _tappedAt = Clock.Seconds;
        return isSecond;
    }

    protected override void Initialize() =>
        (_originalShadowPos, _originalShadowColor) = (Shadow.Node.UseBox().Place, Shadow.Color);

    /// <summary>Lays the shadow below the thing as it was at first.</summary>
    protected void ResetShadow() => (Shadow.Node.UseBox().Place, Shadow.Color) = (_originalShadowPos, _originalShadowColor);

    private void UpdateShadow()
    {
        var lift = Node.UseBox().Place;
        Shadow.Node.UseBox().Place = _originalShadowPos - lift;
        Shadow.Color =
            _originalShadowColor.WithAlpha(_originalShadowColor.A * (1 - MathF.Min(MathF.Abs(lift.Y) / ShadowFadeHeight, 1)));
    }
}
