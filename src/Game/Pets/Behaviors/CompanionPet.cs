namespace Pelmora.Pets.Behaviors;

/// <summary>The glow of a companion that has something to say. It would only disturb in space.</summary>
public sealed class CompanionPet : Component
{
    private bool _isFloatingInSpace;
    private bool _shouldEffectBeOn;

    public required Node Effect { get; set; }

    public void SetEffectActive(bool active)
    {
        _shouldEffectBeOn = active;
        ShowEffect();
    }

    public void SetConstrained(IConstrainer holder)
    {
        _isFloatingInSpace |= holder is ISpaceFloatConstrainer;
        ShowEffect();
    }

    public void RemoveConstrained()
    {
        _isFloatingInSpace = false;
        ShowEffect();
    }

    private void ShowEffect() => Effect.IsSwitchedOn = _shouldEffectBeOn && !_isFloatingInSpace;
}
