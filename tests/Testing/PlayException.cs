namespace Pelmora.Testing;

/// <summary>What was to be played cannot be: nothing to touch there, or nothing came of it in time.</summary>
public sealed class PlayException(string message) : Exception(message);
