namespace Pelmora.Guidance;

/// <summary>
/// A thought bubble that floats beside somebody and shows what they wish for. It is made from the template "RequestBubble",
/// usually below the pet; <see cref="Init"/> comes first, then the icons, then <see cref="ShowBubble"/>.
/// </summary>
public sealed class RequestBubble : Component, IRequestBubble
{
    private const string TweenTag = "RequestBubbleTween";

    private KivTween.Set? _pop;
    private KivTween.Set? _bounce;
    private Vector3 _currPos;
    private bool _flippedBubble;
    private float _baseScale = 1;
    private Vector3 _iconBaseScale = Vector3.One;

    public Node? Target { get; set; }

    /// <summary>From the target, in the bubble's own size.</summary>
    public Vector3 Offset { get; set; } = new(2, 3, -1);

    /// <summary>0 sticks to the target; the nearer to 1, the more lazily it follows.</summary>
    public float SmoothFactor { get; set; } = 0.8f;

    /// <summary>Floats on the other side of the target.</summary>
    public bool Flipped { get; set; }

    public required Sprite BubbleRenderer { get; set; }

    /// <summary>Its parent is what bounces.</summary>
    public required Sprite IconRenderer { get; set; }

    /// <summary>Lies over the first.</summary>
    public required Sprite Icon2Renderer { get; set; }
    public required SpriteMask IconMask { get; set; }

    /// <summary>The longer side of an icon at scale 1, however many pixels its picture has.</summary>
    public float IconSize { get; set; } = 0.4f;

    /// <summary>Where the mask is while nothing is done yet.</summary>
    public Vector3 MaskProgressOffset { get; set; }

    public required Touchable Touchable { get; set; }
    public required BoxCollider TouchCollider { get; set; }
    public Action<IRequestBubble>? TouchCallback { get; set; }

    public void Init(Node? target, float baseScale)
    {
        (Target, _baseScale) = (target, baseScale);
        Node.LocalScale = new(baseScale, baseScale, 0);
        Node.Rotation = Quaternion.Identity;
        _currPos = Node.Position = (target ?? Node).Position + CalcOffset();
        _iconBaseScale = IconRenderer.Node.LocalScale;
    }

    public void ShowBubble(float delay = 0)
    {
        Node.LocalScale = Vector3.Zero;
        Node.IsSwitchedOn = true;
        var track = BeginPop(delay, "Pet_RequestBubble");
        track.AddScaleTo(Node, 1.2f * _baseScale, 0.25f, EaseType.EaseOutQuad);
        track.AddScaleTo(Node, 0.9f * _baseScale, 0.15f, EaseType.EaseInOutQuad);
        track.AddScaleTo(Node, _baseScale, 0.1f, EaseType.EaseInQuad);
        track.Play();
    }

    public void HideBubble(float delay = 0)
    {
        var track = BeginPop(delay, "Pet_RequestBubbleDone");
        track.AddScaleTo(Node, 1.2f * _baseScale, 0.15f, EaseType.EaseOutQuad);
        track.AddScaleTo(Node, 0, 0.15f, EaseType.EaseInOutQuad, () => Node.IsSwitchedOn = false);
        track.Play();
    }

    public void BounceIcon()
    {
        var icons = IconRenderer.Node.Parent!;
        icons.LocalPosition = new(0, 0.1f, 0);
        _bounce?.Kill();
        _bounce = Tween.CreateSet(TweenTag);
        var (move, swell) = (_bounce.AddTrack(0), _bounce.AddTrack(1));
        move.AddLocalMoveTo(icons, new(0, -0.1f, 0), 0.0625f, EaseType.EaseOutQuart);
        move.AddLocalMoveTo(icons, Vector3.Zero, 0.1875f, EaseType.EaseInOutQuart);
        swell.AddScaleTo(icons, new Vector3(2, 2, 1), 0.0625f, EaseType.EaseOutQuart);
        swell.AddScaleTo(icons, Vector3.One, 0.1875f, EaseType.EaseInOutQuart);
        _bounce.Play();
    }

    public void SetIcon(Picture? sprite, Color color, float scale = 1) => Dress(IconRenderer, sprite, color, scale);
    public void SetIcon2(Picture? sprite, Color color, float scale = 1) => Dress(Icon2Renderer, sprite, color, scale);

    /// <summary>
    /// Lets <see cref="UpdateProgress"/> uncover an icon. The picture "RequestIconMask" with the offset (0, -0.4, 0) fills it
    /// from below.
    /// </summary>
    public void SetIconMask(Picture? mask, SpriteMasking iconMasking, SpriteMasking icon2Masking,
        float scale, Vector3 progressOffset)
    {
        (IconMask.Picture, IconRenderer.Masking, Icon2Renderer.Masking) = (mask, iconMasking, icon2Masking);
        IconMask.Node.LocalScale = _iconBaseScale * scale;
        MaskProgressOffset = progressOffset;
    }

    public void UpdateProgress(float fraction) =>
        IconMask.Node.LocalPosition = MaskProgressOffset * (1 - Math.Clamp(fraction, 0, 1));

    public void SetTouchable(bool isOn) => Touchable.Enabled = TouchCollider.Enabled = isOn;

    public void OnTouched() => TouchCallback?.Invoke(this);

    /// <summary>The way from the target to the bubble, in the world.</summary>
    public Vector3 CalcOffset() => (Node.ToWorld(Offset) - Node.Position) * new Vector3(Flipped ? -1 : 1, 1, 1);

    protected override void LateUpdate()
    {
        Node.Rotation = Quaternion.Identity;
        if (Flipped != _flippedBubble)
        {
            BubbleRenderer.Node.LocalScale *= new Vector3(-1, 1, 1);
            _flippedBubble = Flipped;
        }

        if (!Target.Exists())
            return;
        _currPos = MathUtils.SmoothedVector(_currPos, Target.Position, SmoothFactor, Clock.DeltaSeconds);
        Node.Position = _currPos + CalcOffset();
    }

    private KivTween.Track BeginPop(float delay, SoundId sound)
    {
        // The last wish holds: a farewell that went on would take away the bubble that has just come.
        _pop?.Kill();
        _pop = Tween.CreateSet(TweenTag);
        var track = _pop.AddTrack(0);
        track.AddWait(delay, () => Managers.SoundManager.PlaySound(sound));
        return track;
    }

    private void Dress(Sprite icon, Picture? picture, Color color, float scale)
    {
        (icon.Picture, icon.Color) = (picture, color);
        if (picture != null)
            icon.Size = picture.Size * (IconSize / MathF.Max(picture.Size.X, picture.Size.Y));
        icon.Node.LocalScale = _iconBaseScale * scale;
    }
}
