/*
 * Shows one crayon as open or done, and tints the done picture. SetObjective remembers the last
 * state, so the effect runs when the mark goes from open to done, and a repeated completion plays
 * nothing.
 */
namespace Pelmora.Activities.Pet.Dash;

/// <summary>The place of one crayon in the bar.</summary>
public sealed class PetDashObjective : ObjectiveMark
{
    private bool _completed;

    public PetDashObjective()
    {
        (AnimateScaleTo, AnimateTime) = (1.1f, 0.3f);
        (CompletedDelayTime, CompletedFXTime) = (0.28f, 1);
    }

    public int FXSortOrder { get; set; } = 355;
    public required Image CrayonEmpty { get; set; }
    public required Image CrayonFill { get; set; }

    protected override (Image Open, Image Done) Marks => (CrayonEmpty, CrayonFill);

    public void SetColor(Color color) => CrayonFill.Color = color;

    public void SetObjective(bool completed)
    {
        if (!completed)
            ShowOpen();
        else if (!_completed)
            Run(PlayFX());
        _completed = completed;
    }

    protected override void Initialize() => SpawnFX();

    protected override void SpawnFX()
    {
        base.SpawnFX();
        // Inactive particles get the order too, since they may be switched on later.
        Effect?.FindAll<Particles>(evenInactive: true).ForEach(particles => particles.Order = FXSortOrder);
    }
}
