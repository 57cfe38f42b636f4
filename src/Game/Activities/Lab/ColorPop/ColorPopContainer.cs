namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>A glass that wants paint of one colour. It slides in, fills in steps, and slides out when it is full.</summary>
public sealed class ColorPopContainer : Component
{
    private SpawnPool? _fluidSpawnPool;
    private KivTween.Set? _animFillContainer;
    private Vector3? _startPos;

    /// <summary>The height of the paint when the glass is empty, and when it is full.</summary>
    public Vector2 FillPosition { get; set; }

    /// <summary>The height at which no paint is left at all.</summary>
    public float FillEmpty { get; set; }

    /// <summary>The way in along x, and on out in the other direction.</summary>
    public float AnimateAmount { get; set; }
    public float AnimateTime { get; set; } = 1;
    public float AnimateDelayTime { get; set; } = 0.25f;
    public EaseType AnimateEase { get; set; } = EaseType.EaseInOutQuad;
    public float AnimateFillTime { get; set; } = 1;
    public EaseType AnimateFillEase { get; set; } = EaseType.EaseInOutQuad;
    public bool SpawnFluid { get; set; } = true;
    public required Node RectRef { get; set; }
    public required Node FillPosRect { get; set; }
    public Node? FluidPos { get; set; }
    public Template? FluidFXPrefab { get; set; }
    public List<Image> ColorFills { get; set; } = [];

    public Color CurrentColor { get; private set; } = Color.White;

    /// <summary>From 0 to 1.</summary>
    public float CurrentFill { get; private set; }

    /// <summary>It slides, and takes no paint meanwhile.</summary>
    public bool IsAnimating { get; private set; }

    /// <summary>It is done for this round, and wants nothing though it is there.</summary>
    public bool IsAway { get; private set; }

    public void SetColor(Color color)
    {
        CurrentColor = color;
        ColorFills.ForEach(image => image.Color = color);
    }

    public void SetFill(float amount, bool animate)
    {
        if (IsAnimating)
            return;
        CurrentFill += amount;
        var height = float.Lerp(FillPosition.X, FillPosition.Y, CurrentFill);
        if (!animate)
        {
            SetHeight(height);
            return;
        }

        Pour(height, AnimateDelayTime);
        Managers.SoundManager.PlaySound("ColorPop_Vial_Fill", clip: Math.Clamp((int)MathF.Round(CurrentFill * 4) - 1, 0, 4));
    }

    public void SetEmpty(bool animate, float delay = 0)
    {
        CurrentFill = 0;
        DestroyAllFluidFX();
        if (animate)
            Pour(FillEmpty, delay);
        else
            SetHeight(FillEmpty);
    }

    public void Animate(bool isIn, float delay)
    {
        IsAnimating = true;
        IsAway &= !isIn;
        var start = _startPos ??= RectRef.LocalPosition;
        var end = start + Vector3.UnitX * (isIn ? AnimateAmount : -AnimateAmount);
        Tween.LocalMoveTo(Node, end, AnimateTime, AnimateEase, isIn ? OnAnimatedIn : OnAnimatedOut, delay);
        if (isIn)
            Managers.SoundManager.PlaySound("ColorPop_Vial_Appear");
    }

    /// <summary>It has a face, and hops when a child touches it.</summary>
    public void AnswerTap(Vector2 position)
    {
        if (Node.FindInParents<Canvas>()?.PointOn(RectRef, position) is { } point && RectRef.UseBox().Rect.Contains(point))
            Node.FindOrAdd<Hop>().Play();
    }

    /// <summary>Shows the paint as high as it is.</summary>
    public void Reset()
    {
        SetFill(0, animate: false);
        DestroyAllFluidFX();
    }

    public void SpawnFluidFX()
    {
        if (_fluidSpawnPool?.Spawn(FluidFXPrefab)?.Find<ColorPopContainerFluidFX>() is not { } effect)
            return;
        effect.Node.SetParent(FluidPos, keepWorldPlace: false);
        effect.Node.LocalPosition = Vector3.Zero;
        effect.SetColor(CurrentColor);
        effect.Setup(_fluidSpawnPool);
    }

    public void DestroyAllFluidFX() => _fluidSpawnPool?.DestroyAll();

    public void KillAnimations() => Tween.KillAll();

    protected override void OnCreated()
    {
        if (SpawnFluid)
            _fluidSpawnPool = new();
    }

    protected override void OnDestroyed() => DestroyAllFluidFX();

    private void OnAnimatedIn()
    {
        IsAnimating = false;
        SetFill(0, animate: true);
    }

    private void OnAnimatedOut()
    {
        (IsAnimating, IsAway) = (false, true);
        SetEmpty(animate: false);
    }

    private void Pour(float height, float delay)
    {
        _animFillContainer?.Kill();
        _animFillContainer = Tween.LocalMoveTo(FillPosRect, new(0, height, 0), AnimateFillTime, AnimateFillEase, delay: delay);
        SpawnFluidFX();
    }

    private void SetHeight(float height)
    {
        // Paint that still rises would end where it was to.
        _animFillContainer?.Kill();
        FillPosRect.LocalPosition = new(0, height, 0);
    }
}
