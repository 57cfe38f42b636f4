namespace Pelmora.World.Characters;

/// <summary>
/// By these signals toys and places tell pets what to do. All brains hear each signal, and check whether it is meant for them.
/// </summary>
public static class CharacterSignals
{
    extension(SignalType)
    {
        public static SignalType<ReactInfo> TriggerReaction => new();
        public static SignalType<InvestigateInfo> TriggerInvestigate => new();
        public static SignalType<AttractedInfo> TriggerAttracted => new();
    }
}

/// <summary>Something that pets answer on the spot.</summary>
public sealed class ReactInfo
{
    public Node? Source { get; set; }
    public bool FaceSource { get; set; }

    /// <summary>The pet turns to the child; wins over <see cref="FaceSource"/>.</summary>
    public bool FaceForward { get; set; }

    /// <summary>Without one, everybody in range.</summary>
    public Character? Target { get; set; }

    /// <summary>Around the source; without a source it does not count.</summary>
    public float Range { get; set; }
    public string ReactAnimOverride { get; set; } = "";

    /// <summary>States to draw one from; they win over <see cref="ReactAnimOverride"/>.</summary>
    public IReadOnlyList<string> RandomReactAnims { get; set; } = [];

    /// <summary>In seconds; counts when it is above 0.</summary>
    public float WaitOverride { get; set; } = -1;
}

/// <summary>Something that pets walk up to and look at.</summary>
public sealed class InvestigateInfo
{
    /// <summary>Without one, whatever is interesting nearby.</summary>
    public Node? Source { get; set; }

    /// <summary>Without one, some of those in range.</summary>
    public Character? TargetCharacter { get; set; }
    public float Range { get; set; }
    public float ArriveDist { get; set; }
    public string InvestigateAnimOverride { get; set; } = "";

    /// <summary>In seconds; counts when it is above 0.</summary>
    public float WaitOverride { get; set; } = -1;
}

/// <summary>A place that one pet is called to.</summary>
public sealed class AttractedInfo
{
    public Vector3 Destination { get; set; }

    /// <summary>What it looks at when it is there; without one, the destination.</summary>
    public Vector3? Attraction { get; set; }
    public Character? TargetCharacter { get; set; }

    /// <summary>Counts when it is above 0.</summary>
    public float ArriveDistance { get; set; }
}
