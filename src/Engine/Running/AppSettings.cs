namespace Pelmora.Engine.Running;

/// <summary>What a game is started with.</summary>
public sealed record AppSettings
{
    /// <summary>The folder that holds what the child made; created when missing.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The folder with the built content; empty in tests that bring their own.</summary>
    public string ContentFolder { get; init; } = "";

    public string Version { get; init; } = "1.0.0";

    /// <summary>A build for those who work on the game, not for players.</summary>
    public bool IsDevelopment { get; init; }

    /// <summary>Opens the tools of those who work on the game; without one they stay shut.</summary>
    public string AdminCode { get; init; } = "";

    /// <summary>Chance repeats itself with the same seed; without one it does not.</summary>
    public int? Seed { get; init; }

    /// <summary>Throws what a component threw instead of switching the component off.</summary>
    public bool ThrowFailures { get; init; }

    /// <summary>The assemblies whose components content may name, besides the engine's own.</summary>
    public IReadOnlyList<System.Reflection.Assembly> Assemblies { get; init; } = [];
}
