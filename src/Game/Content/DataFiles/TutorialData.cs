namespace Pelmora.Content.DataFiles;

/// <summary>The tutorials, and where they begin.</summary>
public sealed class TutorialData : DataFile;
