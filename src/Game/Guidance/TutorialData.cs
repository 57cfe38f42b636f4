namespace Pelmora.Guidance;

/// <summary>The tutorials, and where they begin.</summary>
public sealed class TutorialData : DataFile;
