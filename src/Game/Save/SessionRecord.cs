using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>One stretch of play.</summary>
public sealed class SessionRecord : BaseRecord
{
    public string SessionId = "";
    public bool IsFirstSession;

    /// <summary>When it began, and when the game was last put away, in seconds of the game's clock.</summary>
    public float StartTime;
    public float LastTime;

    /// <summary>When it began or was last put away, in ticks of 100 ns, UTC.</summary>
    [Ticks] public long LastTimestamp;
    public int RewardCount;
    public int ColoringActivityCount;
    public int PetActivityCount;
    public int LabActivityCount;
    public int ArcadeActivityCount;
    public int LearningActivityCount;

    public void SetData(SessionRecord other)
    {
        (SessionId, IsFirstSession) = (other.SessionId, other.IsFirstSession);
        (StartTime, LastTime, LastTimestamp) = (other.StartTime, other.LastTime, other.LastTimestamp);
        RewardCount = other.RewardCount;
        ColoringActivityCount = other.ColoringActivityCount;
        PetActivityCount = other.PetActivityCount;
        LabActivityCount = other.LabActivityCount;
        ArcadeActivityCount = other.ArcadeActivityCount;
        LearningActivityCount = other.LearningActivityCount;
    }
}
