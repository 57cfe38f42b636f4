namespace Pelmora.Engagement;

/// <summary>When grown-ups are asked to rate the game.</summary>
public sealed class RateAppData : DataFile;
