namespace Pelmora.Content.DataFiles;

/// <summary>When grown-ups are asked to rate the game.</summary>
public sealed class RateAppData : DataFile;
