namespace Pelmora.World.Characters.Brains;

public enum TraitType
{
    SLEEPY,
    RESTLESS,
    CURIOUS,
    PLAYFUL,
    REACTIVE,
    ATTRACTION_TO_TARGET,
}

/// <summary>A mood of a pet, from 0 to 1, that grows with time.</summary>
public sealed class CharacterTrait
{
    private float _value;

    public string Name { get; set; } = "";
    public TraitType Type { get; set; }
    public Vector2 StartValueRange { get; set; }

    /// <summary>The seconds from 0 to 1; with none it does not grow.</summary>
    public float RefillTime { get; set; }

    public void Init() => _value = App.Current.Get<Chance>().Range(StartValueRange.X, StartValueRange.Y);
    public float GetValue() => _value;
    public void SetValue(float value) => _value = Math.Clamp(value, 0, 1);

    public void UpdateValue()
    {
        if (RefillTime > 0)
            SetValue(_value + App.Current.Clock.DeltaSeconds / RefillTime);
    }
}
