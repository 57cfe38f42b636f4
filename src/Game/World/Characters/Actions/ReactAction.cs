/*
 * Plays a reaction to the ReactInfo that the brain stored when it raised REACTIVE. Begin takes the
 * animation and the time from it; UpdateAction turns the pet and, once the time is up, clears the
 * brain's info and asks for a new choice.
 */
namespace Pelmora.World.Characters.Actions;

/// <summary>Stops, and shows what the pet thinks of something that has just happened.</summary>
public sealed class ReactAction : CharacterAction
{
    private ReactInfo? _info;
    private double _finishTime;

    [NamesPetState] public string ReactAnim { get; set; } = AnimNames.PET_React;

    /// <summary>In seconds.</summary>
    public float Wait { get; set; } = 1;

    public override void Begin(Character character)
    {
        base.Begin(character);
        _info = Brain.GetReactInfo();
        // A random list with entries wins over the override; ReactAnim is used when neither gives
        // a name.
        var state = _info is { RandomReactAnims.Count: > 0 } ? Chance.Pick(_info.RandomReactAnims) : _info?.ReactAnimOverride;
        Stop();
        GoToState(string.IsNullOrEmpty(state) ? ReactAnim : state);
        _finishTime = Now + (_info is { WaitOverride: > 0 } ? _info.WaitOverride : Wait);
    }

    public override void UpdateAction()
    {
        if (_info is { FaceForward: true })
            Character.FaceDirection(-Vector3.UnitZ);
        else if (_info is { FaceSource: true, Source.IsDestroyed: false })
            Face(_info.Source.Position);
        if (Now <= _finishTime)
            return;
        Brain.ClearReactInfo();
        Brain.SetTraitValue(TraitType.REACTIVE, 0);
        Brain.ChooseAction(immediate: false);
    }

    public override void End()
    {
        base.End();
        // The brain's own info is left alone, since a new reaction that cuts this one short is
        // already stored there for Begin to read.
        _info = null;
    }
}
