using System.Text;
using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>The player document: all that the child has done, but for its drawings, pets and photos.</summary>
public sealed class PelmoraSaveFile
{
    public SessionRecord Session = new();
    public RewardsRecord Rewards = new() { Eggs = 3, LastRewardIndex = -1, LastWorldRewardIndex = -1 };
    public TrophiesRecord Trophies = new();
    public PlantsRecord Plants = new();
    public CraftingRecord Crafting = new();
    public ARRecord AR = new();
    public OnboardingRecord Onboarding = new();
    public WorldArtRecord WorldArt = new();
    public GamesRecord Games = new();
    public LifetimeRecord Lifetime = new();
    public EventsRecord Events = new();
    public QuestsRecord Quests = new();
    public TimesRecord Times = new();
    public ScoresRecord Scores = new();
    public MiscRecord Misc = new();
    [JsonInclude] private long _offset;

    /// <summary>Ids of the tutorials that were shown. Whoever adds one calls <see cref="MarkDirty"/>.</summary>
    public List<string> SeenTutorials = [];
    public string LanguageId = "";

    private bool _dirty = true;

    /// <summary>In ticks of 100 ns. The clock does not follow it.</summary>
    public long TimeOffset
    {
        get => _offset;
        set => (_offset, _dirty) = (value, true);
    }

    /// <summary>
    /// True when an unforced save writes something. The crafted things, the pictures in the world, the games and the
    /// lifetime are left to those who change them: they save their record, or by force.
    /// </summary>
    public bool IsDirty => _dirty || Rewards.IsDirty || Times.IsDirty || Scores.IsDirty || Session.IsDirty || Trophies.IsDirty
        || Onboarding.IsDirty || Plants.IsDirty || Misc.IsDirty || AR.IsDirty || Events.IsDirty || Quests.IsDirty;

    private BaseRecord[] Records =>
    [
        Session, Rewards, Trophies, Plants, Crafting, AR, Onboarding, WorldArt,
        Games, Lifetime, Events, Quests, Times, Scores, Misc,
    ];

    public void MarkDirty() => _dirty = true;

    public BaseRecord? GetRecord(SaveRecordType type) => Array.Find(Records, record => record.RecordType == type);

    /// <summary>
    /// Forgets that there are changes, when they go into a file. The result brings them to mind again, should that fail.
    /// </summary>
    public Action FinishWriteToDevice()
    {
        var changed = Array.FindAll(Records, record => record.IsDirty);
        _dirty = false;
        foreach (var record in changed)
            record.Clean();

        return () =>
        {
            // Some records are changed without a mark and saved by force, so the document is marked in any case.
            _dirty = true;
            foreach (var record in changed)
                record.MarkDirty();
        };
    }

    /// <summary>Takes over what only the copy in the cloud has, and tells which of the two must be written anew.</summary>
    public void Merge(PelmoraSaveFile server, out bool serverChanged, out bool localChanged, StringBuilder log)
    {
        (serverChanged, localChanged) = (false, false);
        (BaseRecord Local, BaseRecord Server)[] pairs =
        [
            (Onboarding, server.Onboarding), (Rewards, server.Rewards), (Trophies, server.Trophies), (Plants, server.Plants),
            (Crafting, server.Crafting), (AR, server.AR), (Misc, server.Misc), (Games, server.Games), (Lifetime, server.Lifetime),
            (Events, server.Events), (Quests, server.Quests), (Times, server.Times), (Scores, server.Scores),
        ];
        foreach (var pair in pairs)
        {
            pair.Local.Merge(pair.Server, out var isServerShort, out var isLocalShort, log);
            serverChanged |= isServerShort;
            localChanged |= isLocalShort;
        }

        _dirty = localChanged;
    }
}
