namespace Pelmora.Parents.Debug;

/// <summary>For a dialog that only shows what its template holds.</summary>
public sealed class DebugQuickInfo_Ctrl : DialogController;
