namespace Pelmora.Activities.Learning.Shapes;

/// <summary>A coloured shape to tap or to drag.</summary>
public sealed class ShapesShape : Component
{
    private KivTween.Set? _animateCorrect;
    private float _restingScale;

    /// <summary>How much of it shows while it only keeps a place.</summary>
    public float ShapeSlotAlpha { get; set; } = 0.2f;
    public int ShapesDefaultSpriteOrder { get; set; } = 50;

    /// <summary>At the top of its pop, whatever its size was before.</summary>
    public float CorrectAnimateScale { get; set; } = 1.25f;
    public float CorrectAnimateTime { get; set; } = 0.75f;
    public EaseType CorrectAnimateEase { get; set; } = EaseType.EaseInBack;
    public required Sprite Icon { get; set; }
    public required Sprite Shadow { get; set; }
    public required Collider ColliderRef { get; set; }
    public required Shake ShakeRef { get; set; }

    public ShapeColorSetting ShapeColor { get; private set; } = new(default, Color.White);

    public void SetShapeColor(ShapeColorSetting setting, Picture picture)
    {
        ShapeColor = setting;
        Shadow.Picture = Icon.Picture = picture;
        SetColor(setting.Color);
    }

    public void SetColor(Color color) => Icon.Color = color;
    public void SetSpriteOrder(int order) => (Icon.Order, Shadow.Order) = (order, order - 1);
    public void ToggleShadow(bool show) => Shadow.Enabled = show;
    public void ToggleSlot(bool isSlot) => Icon.Color = Icon.Color.WithAlpha(isSlot ? ShapeSlotAlpha : 1);
    public void ToggleVisible(bool show) => Icon.Node.IsSwitchedOn = Shadow.Node.IsSwitchedOn = show;
    public void OnIncorrect() => ShakeRef.Play();

    /// <summary>Pops. It cannot be touched from now on, until somebody turns its collider on again.</summary>
    public void OnCorrect(float delay)
    {
        ColliderRef.Enabled = false;
        // A pop that cuts another short would otherwise leave the shape larger each time.
        if (_animateCorrect is not { Active: true })
            _restingScale = Node.LocalScale.X;
        _animateCorrect?.Kill();
        _animateCorrect = Tween.CreateSet("AnimateShape");
        var track = _animateCorrect.AddTrack(0);
        track.AddWait(delay);
        track.AddScaleTo(Node, CorrectAnimateScale, CorrectAnimateTime / 2, CorrectAnimateEase);
        track.AddScaleTo(Node, _restingScale, CorrectAnimateTime / 2, CorrectAnimateEase);
        _animateCorrect.Play();
    }

    /// <summary>Makes it as good as new. Its row may be hidden and shown again without that.</summary>
    public void Reset()
    {
        _animateCorrect?.Kill();
        ToggleVisible(true);
        SetSpriteOrder(ShapesDefaultSpriteOrder);
        ColliderRef.Enabled = true;
        (Node.LocalScale, Node.LocalRotation) = (Vector3.One, Quaternion.Identity);
    }
}
