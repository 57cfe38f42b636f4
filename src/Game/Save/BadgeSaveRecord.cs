namespace Pelmora.Save;

/// <summary>How far the child is with one badge. No document holds any.</summary>
public sealed class BadgeSaveRecord
{
    public string BadgeId = "";
    public int Level;

    /// <summary>In ticks of 100 ns.</summary>
    public long LastBadgeEarned;
}
