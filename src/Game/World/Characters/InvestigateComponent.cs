namespace Pelmora.World.Characters;

/// <summary>Makes the map object at its node interesting to pets.</summary>
public sealed class InvestigateComponent : Component
{
    /// <summary>From how far it is noticed.</summary>
    public float Range { get; set; } = 5;
    public float ArriveDist { get; set; } = 2;

    /// <summary>What a pet does there instead of looking it over.</summary>
    [NamesPetState] public string InvestigateAnimOverride { get; set; } = "";

    /// <summary>For how many seconds; counts when it is above 0.</summary>
    public float WaitOverride { get; set; } = -1;

    public InvestigateInfo CreateInvestigateInfo(Node source, Character? target) => new()
    {
        Source = source,
        TargetCharacter = target,
        Range = Range,
        ArriveDist = ArriveDist,
        InvestigateAnimOverride = InvestigateAnimOverride,
        WaitOverride = WaitOverride,
    };

    public void TriggerInvestigate(Node source, Character? target) =>
        Signal.Send(SignalType.TriggerInvestigate, CreateInvestigateInfo(source, target));
}
