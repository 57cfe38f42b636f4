using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>
/// The glass in which the child mixes its colour. This file holds the colour and the glass; the other, what falls in.
/// </summary>
public sealed partial class MoldMakerTank : Component
{
    private const float SplashDelaySeconds = 0.25f;

    private readonly SpawnPool _effects = new();
    private PaintMix _mix = new([], 1);
    private Color _displayed = Color.White;
    private float _progress = 1;
    private Vector3 _lidPosition;
    private Vector3 _containerPosition;
    private float _shadowOffset;
    private bool _isShaking;
    private KivTween.Set? _wayHome;

    public MoldMakerColorKind DefaultColorKind { get; set; } = MoldMakerColorKind.WHITE;

    /// <summary>How many of the last colours are seen in the mix.</summary>
    public int ColorSteps { get; set; } = 4;

    /// <summary>How fast the liquid takes a new colour.</summary>
    public float AnimateColorTime { get; set; } = 1;
    public IReadOnlyList<MoldMakerTankColorMatrix> ColorMatrix { get; set; } = [];

    /// <summary>Where the lid comes from, seen from where it closes.</summary>
    public float AnimateLidYAmount { get; set; } = -10;
    public float AnimateLidTime { get; set; } = 1;
    public float AnimateLidDelay { get; set; }
    public EaseType AnimateLidEase { get; set; } = EaseType.EaseInOutBack;
    public float AnimateContainerTime { get; set; } = 1;
    public EaseType AnimateContainerEase { get; set; } = EaseType.Linear;

    public required Collider ColliderRef { get; set; }

    /// <summary>Catches what the hoses squirt.</summary>
    public required Collider SprayCollider { get; set; }
    public required Sprite Fill { get; set; }
    public required Sprite FillTop { get; set; }
    public required Sprite FillSurface { get; set; }
    public required Animator FillAnimator { get; set; }

    /// <summary>Also shows what comes in from above.</summary>
    public required Node MaskOpened { get; set; }
    public required Node MaskClosed { get; set; }
    public required Node MaskClosedStencil { get; set; }
    public required Node Lid { get; set; }

    /// <summary>What the child shakes.</summary>
    public required Node Container { get; set; }
    public required Node Shadow { get; set; }

    /// <summary>Takes the place of the liquid as soon as it is shaken.</summary>
    public required Animator ShakeFillAnimator { get; set; }
    public required Skeleton ShakeFill { get; set; }
    public required Particles TankBubblesFX { get; set; }
    public required Template TankSwirlsFX { get; set; }
    public required Node TankSwirlsFXPos { get; set; }
    public required Template TankRippleFX { get; set; }

    public MoldMakerLocation? Location { get; set; }
    public Color CurrentColor => _mix.Color;

    /// <summary>The child has squirted nothing in yet.</summary>
    public bool IsEmpty { get; private set; } = true;

    /// <summary>Taken again on its way home, it follows the finger.</summary>
    public bool IsDragging
    {
        get;
        set
        {
            field = value;
            if (value)
                _wayHome?.Kill();
        }
    }

    public void Reset()
    {
        _mix.Clear();
        AddColor(DefaultColorKind);
        IsEmpty = true;
        FillAnimator.SetBool("Drain", false);
        OnStopShake();
    }

    public void AddColor(MoldMakerColorKind kind)
    {
        _mix.Add(kind);
        (_progress, IsEmpty) = (0, false);
        ShakeFill.Color = CurrentColor;
        SpawnSwirl(_mix.ColorOf(kind));
        Tween.Wait(SplashDelaySeconds, () => Managers.SoundManager.PlaySound("MoldMaker_Shake"));
    }

    public void CloseLid()
    {
        ColliderRef.Enabled = false;
        Lid.LocalPosition = _lidPosition + new Vector3(0, AnimateLidYAmount, 0);
        Lid.IsSwitchedOn = true;
        (MaskOpened.IsSwitchedOn, MaskClosed.IsSwitchedOn, MaskClosedStencil.IsSwitchedOn) = (false, true, true);
        Tween.LocalMoveTo(Lid, _lidPosition, AnimateLidTime, AnimateLidEase, delay: AnimateLidDelay, end: () =>
        {
            ColliderRef.Enabled = true;
            Location?.OnShakeCloseLidDone();
        });
    }

    /// <summary>May be called for every move of the finger.</summary>
    public void OnStartShake()
    {
        if (_isShaking)
            return;
        _isShaking = true;
        ClearModifier(fadeOut: true);
        // Only they themselves go: an effect below them is still fading.
        Fill.Enabled = FillTop.Enabled = FillSurface.Enabled = false;
        ShakeFill.Enabled = true;
        ShakeFillAnimator.SetBool("Shaking", true);
    }

    public void OnStopShake()
    {
        _isShaking = false;
        ShakeFillAnimator.SetBool("Shaking", false);
    }

    public void ResetContainerPosition(bool animate)
    {
        Container.LocalRotation = Quaternion.Identity;
        if (animate)
        {
            _wayHome = Tween.LocalMoveTo(Container, _containerPosition, AnimateContainerTime, AnimateContainerEase, () =>
                Managers.SoundManager.PlaySound("General_ObjectDrop"));
        }
        else
        {
            Container.LocalPosition = _containerPosition;
        }

        Shadow.LocalPosition = Shadow.LocalPosition with { X = _shadowOffset };
    }

    public void Drain()
    {
        FillAnimator.SetBool("Drain", true);
        OnStopShake();
    }

    /// <summary>Called by the movement that lets the liquid out.</summary>
    public void OnDrainDone() => Location?.OnTankDrainDone();

    public void SpawnTankRippleFX(Color color)
    {
        if (Spawn<MoldMakerTankRippleFX>(TankRippleFX, Fill.Node) is not { } ripple)
            return;
        ripple.SetColor(color);
        ripple.Setup(_effects);
    }

    protected override void OnCreated()
    {
        _mix = new(ColorMatrix, ColorSteps);
        (_lidPosition, _containerPosition, _shadowOffset) = (Lid.LocalPosition, Container.LocalPosition, Shadow.LocalPosition.X);
    }

    protected override void Update()
    {
        if (IsDragging)
            Shadow.LocalPosition = Shadow.LocalPosition with { X = _shadowOffset + Container.LocalPosition.X };
        if (_progress >= 1)
            return;
        _displayed = Color.Lerp(_displayed, CurrentColor, _progress);
        _progress = Math.Min(_progress + Clock.DeltaSeconds * AnimateColorTime, 1);
        // The last step of the way is made at once.
        if (_progress >= 1)
            _displayed = CurrentColor;
        Fill.Color = FillTop.Color = _displayed;
    }

    protected override void OnDestroyed()
    {
        ClearModifier(fadeOut: false);
        _effects.DestroyAll();
    }

    private void SpawnSwirl(Color color)
    {
        if (Spawn<MoldMakerTankSwirlsFX>(TankSwirlsFX, TankSwirlsFXPos) is not { } swirl)
            return;
        swirl.TankBubblesFX = TankBubblesFX;
        swirl.SetColor(color);
        swirl.Setup(_effects);
    }

    private T? Spawn<T>(Template template, Node parent) where T : SimpleEffect
    {
        if (_effects.Spawn(template)?.Find<T>() is not { } effect)
            return null;
        effect.Node.SetParent(parent, keepWorldPlace: false);
        (effect.Node.LocalPosition, effect.Node.LocalRotation, effect.Node.LocalScale) =
            (Vector3.Zero, Quaternion.Identity, Vector3.One);
        return effect;
    }
}
