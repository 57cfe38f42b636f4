/*
 * Keeps a chain of slide sections ahead of the runner and destroys what lies behind. GenerateSlide
 * lays the first set; from then on each MoveToNextSection deletes the section behind, shifts the
 * previous and the current one by a step, and adds to the open ends while the chain is shorter
 * than MaxSectionCount. ChooseNext picks a fixed set or None; for None, a weighted draw from the
 * tables is spawned, numbered, attached and decorated section by section. Initialize has to run
 * before anything is laid, since the difficulty and the parent come from it.
 */
using Pelmora.Activities.Arcade.RainbowRush.Meter;
using Pelmora.Activities.Arcade.RainbowRush.Sets;

namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>
/// Lays the slide ahead of the runner and takes it away behind. Each new section decides what comes at all open ends.
/// </summary>
public sealed class RainbowRushSlideBuilder
{
    private const int MostTimesToTeach = 3;

    private static readonly (RainbowRushSectionSetID Set, string Key)[] Tutorials =
    [
        (RainbowRushSectionSetID.CollectionTutorial, RainbowRushTutorialCollectSection.TimesKey),
        (RainbowRushSectionSetID.AvoidWrongCrayonsTutorial, RainbowRushTutorialAvoidWrongColorsSection.TimesKey),
        (RainbowRushSectionSetID.ColorChangeTutorial, RainbowRushTutorialChangeColorSection.TimesKey),
        (RainbowRushSectionSetID.ColorSprayerTutorial, RainbowRushTutorialColorSprayerSection.TimesKey),
    ];

    /// <summary>
    /// Reset leaves this filled, so ChooseNext picks each lesson at most once for this builder,
    /// however many runs it lays.
    /// </summary>
    private readonly HashSet<RainbowRushSectionSetID> _usedSectionSets = [];
    private RainbowRushDifficultyController _difficulty = null!;
    private Node _parent = null!;
    private RainbowRushSimpleColorName _currentColor;
    private double _lastChangeTime;
    private double _lastSplitTime;
    private double _lastRampTime;
    private RainbowRushBaseSlideSection? _currentTrackSection;
    private RainbowRushBaseSlideSection? _previousTrackSection;

    /// <summary>How far ahead the slide reaches.</summary>
    public int MaxSectionCount { get; set; } = 10;
    public required RainbowRushSectionSets SectionSets { get; set; }
    public required RainbowRushSlideDecorator Decorator { get; set; }
    public required IReadOnlyList<Section> HalfpipeSections { get; set; }
    public required IReadOnlyList<Section> TunnelSections { get; set; }
    public required IReadOnlyList<Section> SplitSections { get; set; }
    public required IReadOnlyList<Section> SplitTunnelSections { get; set; }
    public required RainbowRushFillMeter FillMeter { get; set; }

    public RainbowRushBaseSlideSection? CurrentSection => _currentTrackSection.Exists() ? _currentTrackSection : null;

    /// <summary>Two forks side by side would meet, with the wall of one in the tunnel of the other.</summary>
    private bool IsForked => CurrentSection?.GetFarthestSections().Count > 1;

    private static double Now => App.Current.Clock.Seconds;
    private static Chance Chance => App.Current.Get<Chance>();

    public void Initialize(RainbowRushDifficultyController difficultyController, Node parent, RainbowRushTheme theme)
    {
        (_difficulty, _parent) = (difficultyController, parent);
        Decorator.Initialize(difficultyController, theme);
    }

    public void Reset()
    {
        // The walk from the previous section stops at the current one, which therefore needs a
        // second call of its own to go.
        DeleteTrack(_previousTrackSection, fullyDelete: true);
        DeleteTrack(_currentTrackSection, fullyDelete: true);
        (_previousTrackSection, _currentTrackSection) = (null, null);
        (_lastChangeTime, _lastSplitTime, _lastRampTime) = (0, 0, 0);
    }

    /// <summary>What the pet is about to reach keeps its crayons, or they would change before its eyes.</summary>
    public void SetColor(RainbowRushSimpleColorName color)
    {
        _currentColor = color;
        // The current section gets 2 and the next 1, so both keep their crayons; the one after
        // gets 0 and takes the new colour, as does what lies beyond it.
        CurrentSection?.SetColor(color, 2);
    }

    /// <summary>Goes on at every open end.</summary>
    public void GenerateSlide(RainbowRushSectionSetID id, RainbowRushSimpleColorName color, Camera camera)
    {
        if (CurrentSection is not { } current)
        {
            BuildSectionSet(id, color, null, camera);
            return;
        }

        foreach (var end in current.GetFarthestSections())
        {
            if (id == RainbowRushSectionSetID.None)
                AddTrackPieceToSection(end, color);
            else
                BuildSectionSet(id, color, end, camera);
        }
    }

    public void BuildSectionSet(RainbowRushSectionSetID id, RainbowRushSimpleColorName color,
        RainbowRushBaseSlideSection? section, Camera camera)
    {
        // Reset puts this time to zero, and counted from there the chance of a switch between
        // halfpipe and tunnel could be high from the very start of a run.
        if (id == RainbowRushSectionSetID.Start)
            _lastChangeTime = Now;
        // Build runs in either case, but only the first set of a run goes on to set the two
        // sections. That set needs at least two sections, because the runner begins on the second.
        if (SectionSets.GetSectionSet(id)?.Build(section, _parent, Decorator, color, camera) is not { } first
            || _previousTrackSection.Exists())
            return;
        // The camera stands behind the runner, so there has to be something behind it, too.
        (_previousTrackSection, _currentTrackSection) = (first, first.NextSection);
    }

    /// <summary>The runner has come to the end of its section.</summary>
    public void MoveToNextSection(Vector3 position, Camera camera)
    {
        if (CurrentSection?.GetNextSection(position) is not { } next)
            return;
        // Has to come before the shift: the walk stops at the section that is current now, while
        // the ways not taken at a fork go with all that follows them.
        DeleteTrack(_previousTrackSection, fullyDelete: false);
        (_previousTrackSection, _currentTrackSection) = (_currentTrackSection, next);
        FillMeter.IncreaseScore(1);
        next.OnEnterCallback?.Invoke();
        if (next.GetFarthestSections() is [var end, ..] && end.Number - next.Number >= MaxSectionCount)
            return;
        GenerateSlide(ChooseNext(), _currentColor, camera);
    }

    private RainbowRushSectionSetID ChooseNext()
    {
        foreach (var (set, key) in Tutorials)
        {
            if (_usedSectionSets.Contains(set) || SaveUtil.Times.DataSet.GetCount(key) > MostTimesToTeach
                || !SaveUtil.Times.DataSet.HasBeenDay(key))
                continue;
            _usedSectionSets.Add(set);
            // These lessons restart the pause of ramps or splits, so that a chance one cannot
            // follow at once: 30 seconds for a ramp, 60 for a split.
            if (set == RainbowRushSectionSetID.ColorChangeTutorial)
                _lastRampTime = Now;
            else if (set == RainbowRushSectionSetID.ColorSprayerTutorial)
                _lastSplitTime = Now;
            return set;
        }

        if (Chance.Value > 0.95f && _difficulty.CurrentDifficulty >= 1 && Now - _lastSplitTime > 60 && !IsForked)
        {
            // Setting the time back by up to 30 seconds shortens the next pause from 60 seconds to
            // somewhere between 30 and 60.
            _lastSplitTime = Now - Chance.Range(0f, 30);
            return RainbowRushSectionSetID.Split;
        }

        if (Chance.Value > 0.95f && Now - _lastRampTime > 30)
        {
            _lastRampTime = Now;
            return RainbowRushSectionSetID.Ramp;
        }

        return RainbowRushSectionSetID.None;
    }

    private void AddTrackPieceToSection(RainbowRushBaseSlideSection section, RainbowRushSimpleColorName color)
    {
        // After a fork the ends can lie at different distances, so each is measured by itself. The
        // check comes before a chain is laid: with a limit of 10, an end 9 ahead still gets a
        // chain of three and then reaches 12 ahead.
        if (section.Number - CurrentSection!.Number < MaxSectionCount)
            SetupNextSection(GetNextSectionPrefab(section), 0, section, color);
    }

    private IReadOnlyList<SectionDetails> GetNextSectionPrefab(RainbowRushBaseSlideSection previousSection)
    {
        var isTunnel = previousSection.IsTunnel;
        // The bar sinks with the time since the last switch: 0.99 just after it, 0.79 after 60
        // seconds, and below zero after 300.
        if (Chance.Value > 0.99f - (Now - _lastChangeTime) / 300)
        {
            isTunnel = !isTunnel;
            _lastChangeTime = Now;
        }

        if (Chance.Value > 0.98f && !IsForked)
            return GetSectionDetails(isTunnel ? SplitTunnelSections : SplitSections);
        return GetSectionDetails(isTunnel ? TunnelSections : HalfpipeSections);
    }

    /// <summary>Draws one of those that suit the difficulty, by their weights.</summary>
    private IReadOnlyList<SectionDetails> GetSectionDetails(IReadOnlyList<Section> table)
    {
        var difficulty = _difficulty.CurrentDifficulty;
        Section[] suitable =
            [.. table.Where(section => section.MinDifficulty <= difficulty && difficulty <= section.MaxDifficulty)];
        // Weights of 1, 2 and 1 give a draw of up to 4; a draw of 2.5 falls to 1.5 and then to
        // -0.5, so the second section is taken.
        var left = Chance.Range(0, suitable.Sum(section => section.Weight));
        foreach (var section in suitable)
        {
            left -= section.Weight;
            if (left <= 0)
                return section.Details;
        }

        // Reached when rounding leaves a tiny rest after the last weight. It throws if nothing
        // suits, so each table must cover every difficulty that can occur.
        return suitable[0].Details;
    }

    /// <summary>After a fork, each branch gets the rest of the chain.</summary>
    private void SetupNextSection(
        IReadOnlyList<SectionDetails> details, int position, RainbowRushBaseSlideSection previousSection,
        RainbowRushSimpleColorName color)
    {
        if (position >= details.Count)
            return;
        for (var slot = 0; slot < previousSection.MaxConnections; slot++)
        {
            var section = details[position].Prefab.Spawn<RainbowRushBaseSlideSection>(_parent);
            section.Initialize(color, details[position].Rules with { Difficulty = _difficulty.CurrentDifficulty });
            section.Number = previousSection.Number + 1;
            previousSection.AddSection(section, slot);
            // AddSection has hung it on the attach point to place it; now it moves under the
            // common parent, so that it does not hang on a section that is destroyed before it.
            section.Node.SetParent(_parent);
            // Comes before the recursion, since the next section counts its colour on from the
            // ColorNumber set here.
            Decorator.DecorateSection(section, previousSection.ColorNumber);
            SetupNextSection(details, position + 1, section, color);
        }
    }

    /// <summary>
    /// Takes a section away with all that follows, but not the one that the runner is on unless that is wanted.
    /// </summary>
    private void DeleteTrack(RainbowRushBaseSlideSection? slideSection, bool fullyDelete)
    {
        if (!slideSection.Exists() || !fullyDelete && slideSection == _currentTrackSection)
            return;
        // What follows is never fully deleted, so further down the walk the current section stops
        // it in any case.
        foreach (var next in slideSection.NextSections)
            DeleteTrack(next, fullyDelete: false);
        slideSection.Node.Destroy();
    }

    /// <summary>A template, and what lies on it.</summary>
    public sealed class SectionDetails
    {
        public required Template Prefab { get; set; }
        public RainbowRushSlideSectionRules Rules { get; set; } = new();
    }

    /// <summary>Sections that follow each other, and how often and when they come.</summary>
    public sealed class Section
    {
        public string Name { get; set; } = "";
        public required IReadOnlyList<SectionDetails> Details { get; set; }
        public float Weight { get; set; } = 1;
        public int MinDifficulty { get; set; }
        public int MaxDifficulty { get; set; } = 9_999_999;
    }
}
