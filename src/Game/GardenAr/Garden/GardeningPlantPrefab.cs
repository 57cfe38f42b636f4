using Pelmora.Engine.Animation;

namespace Pelmora.GardenAr.Garden;

/// <summary>The body of a plant or a sprout: where its flowers sit, and how it moves.</summary>
public sealed class GardeningPlantPrefab : Component
{
    public IReadOnlyList<Node> FlowerAttachPoints { get; set; } = [];
    public Animator? Animator { get; set; }

    /// <summary>Its flowers keep their size while it stretches and shrinks.</summary>
    public bool KeepFlowerScaleConstant { get; set; }

    public void Idle() => PlayAnimation("Idle");
    public void Water() => PlayAnimation("Water");
    public void LevelUp() => PlayAnimation("LevelUp");
    public void Grow() => PlayAnimation("Sprout");

    public void Jostle()
    {
        this.PlayOwnSound("Gardening_Leafy_Shuffle");
        PlayAnimation("Jostle");
    }

    public void PlayAnimation([NamesParameter] string animation) => Animator?.SetTrigger(animation);
}
