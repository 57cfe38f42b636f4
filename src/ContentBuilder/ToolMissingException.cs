namespace Pelmora.ContentBuilder;

/// <summary>This computer lacks something that the build needs; the message is one sentence that says what to install.</summary>
public sealed class ToolMissingException(string message) : Exception(message);
