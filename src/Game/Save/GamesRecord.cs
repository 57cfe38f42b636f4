/*
 * Holds the best score of each game and settles a difference with the cloud copy by keeping the
 * higher one. The setters store and mark the record dirty, while Merge reports through RecordMerge
 * which side was behind.
 */
using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>The best scores of two games.</summary>
public sealed class GamesRecord : MergedRecord<GamesRecord>
{
    [JsonInclude] private int IceCeamHighScore;
    [JsonInclude] private int SimonHighScore;

    public override SaveRecordType RecordType => SaveRecordType.Games;
    protected override string Title => "MiniGames Record";

    public int GetIceCreamHighScore() => IceCeamHighScore;
    public int GetSimonHighScore() => SimonHighScore;

    public void SetIceCreamHighScore(int score)
    {
        // Stored without a comparison, so the caller has to know that it is a best score.
        IceCeamHighScore = score;
        MarkDirty();
    }

    public void SetSimonHighScore(int score)
    {
        SimonHighScore = score;
        MarkDirty();
    }

    protected override void Merge(GamesRecord server, RecordMerge merge)
    {
        TakeBest("Ice Cream", ref IceCeamHighScore, server.IceCeamHighScore);
        TakeBest("Simon", ref SimonHighScore, server.SimonHighScore);

        void TakeBest(string game, ref int local, int other)
        {
            if (local == other)
                return;
            // Local 30 and server 50 make the local score 50 and set LocalChanged; 50 and 30 leave
            // it at 50 and set ServerChanged. Or-ing keeps the flag that the other game has set.
            var isLocalShort = other > local;
            merge.LocalChanged |= isLocalShort;
            merge.ServerChanged |= !isLocalShort;
            local = Math.Max(local, other);
            merge.Section($"Updated {(isLocalShort ? "Local" : "Server")} {game} High Score To:{local}");
        }
    }
}
