/*
 * Flies a butterfly by one of two routes, chosen by whichever of LandOnFlower and FlyBy is called;
 * Update then moves it on each frame. The flower route runs through approach, landing, filling the
 * wings with colour and a rest, and ends in the same flight and shrinking as a mere fly-by, after
 * which the node destroys itself. The stage is not stored as one value: it follows from
 * _flowerToLandOn, _colorFillPercent, _isResting and IdleTime, so these have to change together.
 * Distances and speed are multiplied by Scale, so the size must be set before a place is worked
 * out.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.GardenAr.Garden;

/// <summary>Comes for the colours of a flower and carries them away on its wings, or just passes by.</summary>
public sealed class GardeningButterfly : Component
{
    /// <summary>
    /// A quarter a second, so plain wings take four seconds to fill.
    /// </summary>
    private const float FillPerSecond = 0.25f;

    // In units of its own size.
    private const float LandingDistance = 3;
    private const float LeavingDistance = 5;

    /// <summary>Whatever lies over the plants lies over it too.</summary>
    private Node? _air;
    /// <summary>
    /// Set only on the way to the flower; null once it has landed or the flower is gone.
    /// </summary>
    private GardeningFlower? _flowerToLandOn;
    private Material? _material;
    private Vector3 _flyTo;
    private float _colorFillPercent;
    private bool _doTargetFlower;
    private bool _isCharging;
    private bool _isLanding;
    private bool _isResting;
    /// <summary>
    /// Set when the shrinking begins, so that it is started only once.
    /// </summary>
    private bool _isLeaving;

    /// <summary>Its triggers are "FlyForward", "Land", "Idle" and "ChargeUp".</summary>
    public required Animator Animator { get; set; }

    /// <summary>They share one copy of the first one's material.</summary>
    public required IReadOnlyList<Sprite> WingRenderers { get; set; }

    /// <summary>Patterns, of which it has one by chance.</summary>
    public required IReadOnlyList<Texture> WingTextures { get; set; }
    public required Particles AbsorbParticles { get; set; }
    public required Node FilledBurstParticles { get; set; }

    /// <summary>All that is seen of it.</summary>
    public required Node ButterflyObject { get; set; }

    /// <summary>In its own sizes a second.</summary>
    public float Speed { get; set; } = 40;

    /// <summary>How long it rests when it is full.</summary>
    public float IdleTime { get; set; } = 2;
    public Action? OnLandedCallback { get; set; }

    private float Scale => MathF.Abs(Node.WorldScale.X);

    public void LandOnFlower(GardeningFlower flower)
    {
        (_air, _flowerToLandOn, _doTargetFlower, flower.HasButterfly) = (Node.Parent, flower, true, true);
        // Comes before the start is chosen, since AwayUpwards measures in Scale.
        SetSize(flower.Node, 0.005f);
        GrowIn();
        var start = flower.ButterflyLandPoint.Position - new Vector3(0, 0, 0.5f);
        Node.Position = start + AwayUpwards();
        Dye(flower.PrimaryColor, flower.SecondaryColor, flower.TertiaryColor);
        Animator.SetTrigger("FlyForward");
    }

    public void FlyBy(Node parent, Color primary, Color secondary, Color tertiary)
    {
        SetSize(parent, 20);
        GrowIn();
        var (middle, scale) = (parent.Position - new Vector3(0, 0, 0.5f), Scale);
        var start = new Vector3(Side() * 200, Chance.Range(-100f, 100f), 0) * scale;
        Node.Position = middle + start;
        // The far side at the same distance: a start 200 sizes to the right leads to 200 sizes to
        // the left, at a height that differs by up to 100.
        _flyTo = middle + new Vector3(-start.X, start.Y + Chance.Range(-100f, 100f) * scale, 0);
        Dye(primary, secondary, tertiary);
        // Has to follow Dye, which leaves the wings plain.
        SetColor(1);
        Animator.SetTrigger("FlyForward");
    }

    /// <param name="percent">0 for plain wings, 1 for colours all over</param>
    public void SetColor(float percent) => _material?.Set("_PercentFill", Math.Clamp(percent, 0, 1) * 2 - 1);

    protected override void Update()
    {
        if (_doTargetFlower)
            FlowerLandSequence();
        else
            FlyBySequence();
    }

    // A flower whose guest has gone on the way is free for another.
    protected override void OnDestroyed() => _flowerToLandOn?.HasButterfly = false;

    private static float Side() => Chance.Range(-1f, 1f) >= 0 ? 1 : -1;

    private void FlowerLandSequence()
    {
        if (_flowerToLandOn != null)
        {
            // The plant was taken out meanwhile.
            if (!_flowerToLandOn.Exists())
                Leave();
            else
                Approach(_flowerToLandOn);
        }
        else if (_isResting && IdleTime <= 0)
        {
            // Leave brings it here on the next frame, from a finished rest as well as from a
            // flower that vanished on the way.
            FlyBySequence();
        }
        else if (_colorFillPercent < 1)
        {
            _colorFillPercent += Clock.DeltaSeconds * FillPerSecond;
            SetColor(_colorFillPercent);
            if (_colorFillPercent < 1)
                return;
            Animator.SetTrigger("Idle");
            AbsorbParticles.Stop();
        }
        else
        {
            Rest();
        }
    }

    private void Approach(GardeningFlower flower)
    {
        var landing = flower.ButterflyLandPoint;
        // Measured before the step, so that the check at the end can tell whether this step
        // reaches or passes the point.
        var distance = Vector3.Distance(Node.Position, landing.Position);
        var step = StepTowards(landing.Position);
        if (!_isLanding && distance < LandingDistance * Scale)
        {
            _isLanding = true;
            Animator.SetTrigger("Land");
        }
        else if (_isLanding)
        {
            // Close to the flower it no longer turns its head to the target, but tilts until its
            // up matches that of the landing point.
            var up = Vector3.Lerp(Node.Up, landing.Up, TurnShare());
            Node.Rotation = Angles.Facing(Node.Forward, up);
        }
        else
        {
            TurnTowards(landing.Position);
        }

        if (distance <= step)
            Arrive(flower);
    }

    private void Arrive(GardeningFlower flower)
    {
        Animator.SetTrigger("Idle");
        // As a child of the landing point it moves along with the flower while it drinks. Zeroing
        // the local position also undoes a step that went too far.
        Node.SetParent(flower.ButterflyLandPoint);
        Node.LocalPosition = Vector3.Zero;
        // However it came, it sits flat on the flower, with its head up.
        Node.LocalAngles = default;
        AbsorbParticles.Colors = [flower.PrimaryColor, flower.SecondaryColor];
        this.PlayOwnSound("Gardening_Butterfly_Landing");
        AbsorbParticles.Play();
        flower.HasButterfly = false;
        _flowerToLandOn = null;
        // Comes last, so that a listener finds the flower already free and the butterfly seated.
        OnLandedCallback?.Invoke();
    }

    private void Rest()
    {
        _isResting = true;
        IdleTime -= Clock.DeltaSeconds;
        // With the usual two seconds, it charges after half a second and flies off a second and a
        // half later.
        if (IdleTime < 1.5f && !_isCharging)
        {
            _isCharging = true;
            // Back under its first parent, so that the flower no longer carries it when it flies
            // off.
            Node.SetParent(_air);
            Animator.SetTrigger("ChargeUp");
            Tween.Wait(0.25f, () =>
            {
                FilledBurstParticles.IsSwitchedOn = true;
                this.PlayOwnSound("General_ObjectiveComplete");
            }, "pop");
        }

        if (IdleTime <= 0)
            Leave();
    }

    private void Leave()
    {
        (_flowerToLandOn, _isResting, IdleTime, _colorFillPercent) = (null, true, 0, 1);
        Animator.SetTrigger("FlyForward");
        // At least 120 sizes up, which takes three seconds or more at a speed of 40.
        _flyTo = Node.Position + AwayUpwards();
    }

    private void FlyBySequence()
    {
        StepTowards(_flyTo);
        TurnTowards(_flyTo);
        if (_isLeaving || Vector3.Distance(Node.Position, _flyTo) >= LeavingDistance * Scale)
            return;
        _isLeaving = true;
        Tween.ScaleTo(ButterflyObject, 0, 1, EaseType.EaseInOutCubic, Node.Destroy, tag: "shrink");
    }

    private Vector3 AwayUpwards() => new Vector3(Side() * Chance.Range(0f, 100f), Chance.Range(120f, 130f), 0) * Scale;

    private float StepTowards(Vector3 target)
    {
        var way = target - Node.Position;
        var (distance, step) = (way.Length(), Clock.DeltaSeconds * Speed * Scale);
        // At the target itself there is no direction, and dividing by the distance would give NaN.
        if (distance > 1e-5f)
            Node.Position += way / distance * step;
        return step;
    }

    private void TurnTowards(Vector3 target)
    {
        // The way is not normalised, so a distant target turns it faster than a near one.
        var forward = Vector3.Lerp(Node.Forward, target - Node.Position, TurnShare());
        if (forward.LengthSquared() < 1e-10f)
            return;
        Node.Rotation = Angles.Facing(forward, Vector3.UnitY);
        var angles = Node.WorldAngles;
        // Flattens the climb to a third. The angle is made signed first: 330 degrees count as -30
        // and become -10, not 110.
        Node.WorldAngles = angles with { X = Angles.Difference(0, angles.X) / 3 };
    }

    private static float TurnShare() => Math.Clamp(2 * Clock.DeltaSeconds, 0, 1);

    private void SetSize(Node like, float share)
    {
        // With a local scale of one, the world scale below is that of the parents alone. If they
        // have 4 and the model has 2, a share of 20 gives 10 locally and 40 in the world.
        Node.LocalScale = Vector3.One;
        Node.LocalScale = new(MathF.Abs(like.WorldScale.X / Node.WorldScale.X) * share);
    }

    private void GrowIn()
    {
        // Only the visible part grows. The node keeps its full size, on which Scale and thus speed
        // and distances rest.
        ButterflyObject.LocalScale = Vector3.Zero;
        Tween.ScaleTo(ButterflyObject, 1, 2, EaseType.EaseInOutCubic, tag: "grow");
    }

    private void Dye(Color primary, Color secondary, Color tertiary)
    {
        _material = WingRenderers[0].OwnMaterials()[0];
        var pattern = Chance.Pick(WingTextures);
        _material.Set("_MainTexture", pattern);
        _material.Set("_ColorPrimary", primary);
        _material.Set("_ColorSecondary", secondary);
        _material.Set("_ColorTertiary", tertiary);
        SetColor(0);
        var whole = Picture.Of(pattern);
        foreach (var wing in WingRenderers)
            (wing.Picture, wing.Materials) = (whole, [_material]);
    }
}
