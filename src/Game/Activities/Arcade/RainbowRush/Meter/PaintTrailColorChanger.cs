namespace Pelmora.Activities.Arcade.RainbowRush.Meter;

/// <summary>
/// The band of paint behind the pet. What it lays down keeps its colour, so the slide remembers all paints of the last moments.
/// The shader of the band does not read colours but a hue, how pure it is, and how little of it has dissolved.
/// </summary>
public sealed class PaintTrailColorChanger : Component
{
    private static readonly int[] Splashes = [0, 1, 8];

    private float[] _colorHues = [];
    private float _hue;
    private float _paintAmount = 0.5f;
    private float _trailColorMod;
    private float _particleColorMod;
    private bool _setMaterialsOnRainbowEnter = true;
    private bool _resetMaterialsOnRainbowExit;
    private Material? _mainMaterial;

    /// <summary>The first is the band itself, the others are splashes beside it.</summary>
    public required IReadOnlyList<Trail> Trails { get; set; }
    public required IReadOnlyList<Particles> Particles { get; set; }

    public float TrailThicknessEmpty { get; set; } = 0.35f;
    public float TrailThicknessFull { get; set; } = 1;
    public float TrailDissolveOffsetEmpty { get; set; } = 0.35f;
    public float TrailDissolveOffsetFull { get; set; } = 1;
    public float TrailDissolveGeneralEmpty { get; set; } = 0.35f;
    public float TrailDissolveGeneralFull { get; set; } = 1;

    /// <summary>Added to the hue of a rainbow sixty times a second.</summary>
    public float HueAdvanceRate { get; set; } = 0.02f;
    public float TrailColorModMin { get; set; } = 0.8f;
    public float TrailColorModMax { get; set; } = 1;
    public float ParticleColorModMin { get; set; } = 0.8f;
    public float ParticleColorModMax { get; set; } = 1;

    /// <summary>Twelve, once round the wheel.</summary>
    public required IReadOnlyList<Color> Colors { get; set; }
    public int Red { get; set; }
    public int Orange { get; set; } = 1;
    public int Yellow { get; set; } = 2;
    public int Lime { get; set; } = 3;
    public int Green { get; set; } = 4;
    public int Teal { get; set; } = 5;
    public int Cyan { get; set; } = 6;
    public int Azure { get; set; } = 7;
    public int Blue { get; set; } = 8;
    public int Violet { get; set; } = 9;
    public int Magenta { get; set; } = 10;
    public int Hotpink { get; set; } = 11;

    public bool RainbowMode { get; set; }

    public void SetRainbowMode(bool isActive) => RainbowMode = isActive;

    public void Initialize()
    {
        _colorHues = [.. Colors.Select(color => color.ToHsv().Hue)];
        (_trailColorMod, _particleColorMod) = (TrailColorModMin, ParticleColorModMin);
        _mainMaterial = Trails[0].OwnMaterials()[0];
        SetTrailColors();
    }

    public void SetPaintPercent(float percent)
    {
        _paintAmount = Math.Clamp(percent, 0, 1);
        Trails[0].Width = float.Lerp(TrailThicknessEmpty, TrailThicknessFull, _paintAmount);
        SetTrailColors();
    }

    public void SetColor(RainbowRushSimpleColorName color)
    {
        if (_colorHues.Length == 0)
            Initialize();
        _hue = _colorHues[color switch
        {
            RainbowRushSimpleColorName.Orange => Orange,
            RainbowRushSimpleColorName.Yellow => Yellow,
            RainbowRushSimpleColorName.Green => Green,
            RainbowRushSimpleColorName.Blue => Blue,
            RainbowRushSimpleColorName.Purple => Violet,
            _ => Red,
        }];
        for (var i = 1; i < Trails.Count; i++)
            Trails[i].Color = new(_hue, _trailColorMod, 1);
        foreach (var particles in Particles)
            particles.Colors = [new(_hue, _particleColorMod, 1)];
        SetTrailColors();
    }

    public void PuddleSplash()
    {
        foreach (var splash in Splashes)
            Particles[splash].Play(andBelow: false);
    }

    protected override void OnCreated() => Initialize();

    protected override void Update()
    {
        if (RainbowMode)
        {
            if (_setMaterialsOnRainbowEnter)
                (_trailColorMod, _particleColorMod, _setMaterialsOnRainbowEnter) = (TrailColorModMax, ParticleColorModMax, false);
            _resetMaterialsOnRainbowExit = true;
            _hue = (_hue + HueAdvanceRate * 60 * Clock.DeltaSeconds) % 2;
            SetTrailColors();
        }
        else if (_resetMaterialsOnRainbowExit)
        {
            (_trailColorMod, _particleColorMod) = (TrailColorModMin, ParticleColorModMin);
            (_resetMaterialsOnRainbowExit, _setMaterialsOnRainbowEnter) = (false, true);
            SetTrailColors();
        }
    }

    private void SetTrailColors()
    {
        _mainMaterial?.Set("_DissolveOffset", float.Lerp(TrailDissolveOffsetEmpty, TrailDissolveOffsetFull, _paintAmount));
        // Between two points the band shows all that lies between their hues, so the wheel turns back instead of beginning anew.
        Trails[0].Color = new(1 - MathF.Abs(1 - _hue), _trailColorMod,
            float.Lerp(TrailDissolveGeneralEmpty, TrailDissolveGeneralFull, _paintAmount));
    }
}
