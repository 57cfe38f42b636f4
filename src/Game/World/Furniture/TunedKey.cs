using Pelmora.Engine.Drawing;

namespace Pelmora.World.Furniture;

/// <summary>One of several <see cref="TunedKeys"/>.</summary>
internal sealed class TunedKey
{
    private const float MoveSeconds = 0.5f;
    private const float ShineSeconds = 0.9f;
    private const float GlimmerLight = 0.9f;

    /// <summary>So far it moves while it shines by itself.</summary>
    private const float GlimmerHeight = 0.12f;

    /// <summary>Violet light would be the darkest of all, and hardly be seen on blue ground.</summary>
    private const float LeastBrightness = 0.45f;

    /// <summary>There a colour alone would stay as dim as all around it.</summary>
    private const float LightInDark = 1.15f;

    /// <summary>The glow lies so far above the key, or above the ground.</summary>
    private const float GlowHeight = 0.02f;

    /// <summary>A struck key shines further than one that only invites.</summary>
    private const float SwellOfGlow = 0.3f;

    /// <summary>Much of it is hidden below a key that stands apart.</summary>
    private const float GlowOnGround = 1.35f;

    private readonly Model _model;
    private readonly Color _color;
    private readonly Color _lit;
    private readonly float _height;
    private readonly float _glimmerHeight;
    private readonly Sprite? _glow;
    private readonly float _top;
    private float _seconds = ShineSeconds;
    private bool _isAtRest = true;

    public TunedKey(Node node, float height, bool isInDark, bool isApart, Template? glow)
    {
        _model = node.Get<Model>();
        (Place, _height, _color) = (node.LocalPosition, height, _model.Color);
        // One of several that touch looks pressed, and a stone by itself comes towards the finger.
        _glimmerHeight = isApart ? GlimmerHeight : MathF.CopySign(GlimmerHeight, height);
        var own = _model.Materials[0].GetColor("_Color");
        var (hue, saturation, _) = (_color * own).ToHsv();
        Hue = Lighten(Color.FromHsv(hue, MathF.Min(MathF.Sqrt(saturation) * 1.1f, 0.78f), 1));
        // More light alone would turn orange into yellow, and violet into pink.
        var light = isInDark ? LightInDark : 1;
        _lit = new(Hue.R * light / own.R, Hue.G * light / own.G, Hue.B * light / own.B);

        if (glow == null)
            return;
        var (size, top) = (_model.Mesh!.Bounds.Size * node.LocalScale, _model.Mesh.Bounds.Max.Y * node.LocalScale.Y);
        _top = GlowHeight + (isApart ? 0 : top);
        _glow = glow.Spawn<Sprite>(node.Parent);
        _glow.Size = (_glow.Size + new Vector2(size.X, size.Z)) * (isApart ? GlowOnGround : 1);
        if (isInDark)
            _glow.OwnMaterials()[0].Set("_Covering", 0.7f);
        _glow.Node.IsSwitchedOn = false;
    }

    public Node Node => _model.Node;
    public Vector3 Place { get; }

    /// <summary>What it shines in.</summary>
    public Color Hue { get; }

    /// <summary>So bright it seems: yellow is much brighter than violet.</summary>
    public float Brightness => BrightnessOf(Hue);

    /// <summary>How much of it is left since it was struck.</summary>
    public float Light => 1 - MathF.Pow(_seconds / ShineSeconds, 3);

    public void Strike() => _seconds = 0;

    /// <param name="glimmer">how much it shines by itself</param>
    /// <param name="eye">from where it is seen</param>
    public void Step(float seconds, float glimmer, Vector3 eye)
    {
        _seconds = MathF.Min(_seconds + seconds, ShineSeconds);
        var light = MathF.Max(Light, glimmer * GlimmerLight);
        if (light <= 0 && _isAtRest)
            return;
        _isAtRest = light <= 0;

        // There and back, and once more a little. Beyond its place a tile would sink into the ground.
        var share = MathF.Min(_seconds / MoveSeconds, 1);
        var moved = _height * MathF.Abs(MathF.Sin(share * MathF.Tau)) * (1 - share);
        _model.Node.LocalPosition = Place + Vector3.UnitY * (moved + glimmer * _glimmerHeight);
        _model.Color = Color.Lerp(_color, _lit, light);
        if (_glow == null)
            return;
        (_glow.Node.IsSwitchedOn, _glow.Color) = (!_isAtRest, Hue.WithAlpha(light));
        // A pressed key would take it down between the others. Seen from low down, light that lies higher seems to be behind.
        var sight = eye - Place;
        _glow.Node.LocalPosition = Place + sight * ((_top + MathF.Max(moved, 0)) / sight.Y);
        _glow.Node.LocalScale = new(1 + SwellOfGlow * Light);
    }

    private static Color Lighten(Color color)
    {
        var brightness = BrightnessOf(color);
        return Color.Lerp(color, Color.White, MathF.Max((LeastBrightness - brightness) / (1 - brightness), 0));
    }

    private static float BrightnessOf(Color color) => color.R * 0.21f + color.G * 0.72f + color.B * 0.07f;
}
