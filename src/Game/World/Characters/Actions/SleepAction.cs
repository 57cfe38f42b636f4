/*
 * Puts the pet to sleep in Begin, lowers SLEEPY in each step and plays the waking state in End.
 * Nothing here ends the sleep; that happens when the brain sets its next action.
 */
namespace Pelmora.World.Characters.Actions;

/// <summary>Sleeps off its tiredness.</summary>
public sealed class SleepAction : CharacterAction
{
    [NamesPetState] public string SleepAnimState { get; set; } = AnimNames.PET_Sleep;
    [NamesPetState] public string WakeUpAnimState { get; set; } = AnimNames.PET_WakeUp;

    /// <summary>How much less sleepy it gets in a second.</summary>
    public float RestRate { get; set; } = 0.05f;

    /// <inheritdoc cref="IdleAction.ShowsFace"/>
    public bool ShowsFace { get; set; }

    public override void Begin(Character character)
    {
        base.Begin(character);
        Stop();
        GoToState(SleepAnimState);
    }

    public override void UpdateAction()
    {
        // At 0.05 a second a full point takes 20 seconds, whatever the step length, apart from
        // what the trait changes by itself.
        Brain.SetTraitValue(TraitType.SLEEPY, Brain.GetTraitValue(TraitType.SLEEPY) - RestRate * App.Current.Clock.DeltaSeconds);
        if (ShowsFace)
            Character.ShowFace();
    }

    public override void End()
    {
        base.End();
        GoToState(WakeUpAnimState);
    }
}
