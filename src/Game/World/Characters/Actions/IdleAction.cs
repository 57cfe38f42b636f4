namespace Pelmora.World.Characters.Actions;

/// <summary>Stays where it is, in a state of its own.</summary>
public sealed class IdleAction : CharacterAction
{
    [NamesPetState] public string IdleAnimState { get; set; } = AnimNames.GENERIC_Idle;

    /// <summary>Turns round far enough for the child to see its face.</summary>
    public bool ShowsFace { get; set; }

    public override void Begin(Character character)
    {
        base.Begin(character);
        Stop();
        GoToState(IdleAnimState);
    }

    public override void UpdateAction()
    {
        if (ShowsFace)
            Character.ShowFace();
    }
}
