namespace Pelmora.Activities.Lab.Molds;

/// <summary>What is emptied into the tank, and what that does there.</summary>
public sealed partial class MoldMakerTank
{
    private const float CenterSeconds = 0.25f;

    private readonly List<MoldMakerModifier> _taken = [];
    private MoldMakerModifierTankFX? _modifierFX;

    public int ModifierSpriteOrder { get; set; } = 10;
    public float ModifierScale { get; set; } = 1;

    /// <summary>How far one sinks.</summary>
    public float ModifierAnimateYAmount { get; set; } = -3;

    /// <summary>It leans over to one of these two sides.</summary>
    public Vector2 ModifierAnimateRotate { get; set; } = new(-20, 20);
    public float ModifierAnimateTime { get; set; } = 2.5f;
    public EaseType ModifierAnimateEase { get; set; } = EaseType.Linear;

    /// <summary>Where what is dropped goes in.</summary>
    public required Node ModifiersPos { get; set; }

    public void OnDropModifier(MoldMakerModifier modifier)
    {
        TakeIn(modifier);
        Sink(modifier);
        ClearModifier(fadeOut: true);
        if (modifier.ModifierItem?.TankFXPrefab?.Spawn(Fill.Node) is { } node)
        {
            _modifierFX = node.Find<MoldMakerModifierTankFX>();
            _modifierFX?.SetColor(CurrentColor);
            _modifierFX?.Setup();
        }

        SpawnTankRippleFX(CurrentColor);
    }

    public void ClearModifier(bool fadeOut)
    {
        if (_modifierFX.Exists())
        {
            if (fadeOut)
                _modifierFX.FadeOut(despawn: true);
            else
                _modifierFX.Despawn();
        }

        _modifierFX = null;
    }

    /// <summary>Those that are still sinking have no belt to go back to.</summary>
    public void DestroyDanglingMoldMakerModifiers()
    {
        foreach (var modifier in _taken.Where(modifier => modifier.Exists()))
            modifier.Node.Destroy();
        _taken.Clear();
    }

    private void TakeIn(MoldMakerModifier modifier)
    {
        modifier.OnDroppedInTank();
        modifier.Node.SetParent(ModifiersPos);
        modifier.Node.LocalRotation = Quaternion.Identity;
        modifier.SetSpriteOrder(ModifierSpriteOrder);
        modifier.SetScale(ModifierScale);
        if (!_taken.Contains(modifier))
            _taken.Add(modifier);
        // As a group it would be one thing, which the mask of the tank could only show or hide.
        modifier.SortingGrp?.Enabled = false;
        modifier.ToggleMask(true);
    }

    private void Sink(MoldMakerModifier modifier)
    {
        var lean = MathUtils.RandomChance(50) ? ModifierAnimateRotate.X : ModifierAnimateRotate.Y;
        var set = Tween.CreateSet("AnimateModifier", () =>
        {
            if (!modifier.Exists())
                return;
            modifier.SortingGrp?.Enabled = true;
            modifier.ToggleMask(false);
            modifier.OnDroppedOnBelt();
        });
        set.AddTrack(0).AddLocalMoveTo(modifier.Node, Vector3.Zero, CenterSeconds, EaseType.EaseOutQuad);
        set.AddTrack(0)
            .AddLocalMoveBy(modifier.Node, new(0, ModifierAnimateYAmount, 0), ModifierAnimateTime, ModifierAnimateEase);
        set.AddTrack(1)
            .AddLocalRotateTo(modifier.Node, new(0, 0, lean), ModifierAnimateTime, ModifierAnimateEase, minimizeRotation: true);
        set.Play();
    }
}
