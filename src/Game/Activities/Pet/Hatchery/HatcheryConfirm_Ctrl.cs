namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>The button that sends the egg to the next station. It comes in from the right.</summary>
public sealed class HatcheryConfirm_Ctrl : DialogController
{
    private const float Hidden = 300;

    public Node? Container { get; set; }

    public void SelectAdvance()
    {
        if (IsEntered)
            Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()?.Advance();
    }

    protected override void OnInitialize() => Container?.Box?.Place += new Vector2(Hidden, 0);
    protected override void OnEnter() => SlideLeft(Container, Hidden, 0.5f, Entered);
    protected override void OnExit() => SlideRight(Container, Hidden, 0.25f, Exited);
}
