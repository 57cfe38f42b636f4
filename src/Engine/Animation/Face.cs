using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Animation;

/// <summary>The painted eyes and mouth of a toy, for clips to change. The eyes blink by themselves now and then.</summary>
public sealed class Face : Component
{
    private const float BlinkSeconds = 0.16f;

    private readonly List<Material> _eyes = [];
    private readonly List<Material> _mouths = [];
    private float _untilBlink;
    private Vector2 _lastGaze;
    private Model? _model;
    private IReadOnlyList<Material>? _known;

    /// <summary>0 is awake, 1 asleep.</summary>
    public float Closed { get; set; }

    /// <summary>At 1 the eyes are laughing arcs.</summary>
    public float Joy { get; set; }

    /// <summary>Where the eyes look, -1 to 1 to each side.</summary>
    public Vector2 Gaze { get; set; }

    /// <summary>-1 is sad, 1 happy.</summary>
    public float Smile { get; set; } = 1;
    public float Open { get; set; }

    /// <summary>How wide the mouth is, against its usual width.</summary>
    public float Wide { get; set; } = 1;

    /// <summary>The shortest and the longest time between two blinks, in seconds.</summary>
    public Vector2 BlinksEvery { get; set; } = new(1.5f, 5);

    protected internal override void OnEnabled() => _untilBlink = App.Current.Get<Chance>().Range(0, BlinksEvery.Y);

    protected internal override void LateUpdate()
    {
        if (!_model.Exists() || _model.Materials != _known)
            FindMaterials();
        _untilBlink -= App.Current.Clock.DeltaSeconds;
        if (_untilBlink < -BlinkSeconds)
            _untilBlink = App.Current.Get<Chance>().Range(BlinksEvery.X, BlinksEvery.Y);
        var blink = _untilBlink < 0 ? MathF.Sin(-_untilBlink / BlinkSeconds * MathF.PI) : 0;
        foreach (var eye in _eyes)
        {
            eye.Set("_Blink", MathF.Max(Closed, blink * (1 - Joy)));
            eye.Set("_Joy", Joy);
            // Others may turn the eyes too, as long as no clip does.
            if (Gaze != _lastGaze)
                eye.SetOffset("_MainTex", Gaze * new Vector2(0.22f, 0.16f));
        }

        _lastGaze = Gaze;

        foreach (var mouth in _mouths)
        {
            mouth.Set("_Open", Open);
            mouth.Set("_Smile", Smile);
            mouth.Set("_Wide", Wide);
        }
    }

    /// <summary>Each toy needs its own, or all would blink together. Everything else on the model stays shared.</summary>
    private void FindMaterials()
    {
        _eyes.Clear();
        _mouths.Clear();
        _model = Node.Components.OfType<Model>()
            .FirstOrDefault(model => model.Materials.Any(material => material.Has("_Blink") || material.Has("_Smile")));
        if (_model == null)
            return;
        var areOwn = _model.HasOwnMaterials;
        _known =
            [.. _model.Materials.Select(material => Take(material, "_Blink", _eyes, areOwn)
                ?? Take(material, "_Smile", _mouths, areOwn) ?? material)];
        if (areOwn)
            _known = _model.Materials;
        else
            _model.Materials = _known;
    }

    private static Material? Take(Material material, string property, List<Material> found, bool isOwn)
    {
        if (!material.Has(property))
            return null;
        found.Add(isOwn ? material : material.Copy());
        return found[^1];
    }
}
