/*
 * Chooses what shows on one section of the slide and passes colours and fog on to it. Setup
 * applies a set of rules: it switches whole lists on or off and hands out the difficulty. The
 * colour and fog methods work on whole lists, whether their things are shown or not, so they need
 * no rules.
 */
using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>All that can lie on a section. What its rules name is shown, in colours that go with the pet's.</summary>
public sealed class RainbowRushSlideSectionObstacles
{
    private RainbowRushSlideSectionRules _rules = new();

    public IReadOnlyList<RainbowRushObstacle> Fans { get; set; } = [];
    public IReadOnlyList<RainbowRushObstacle> MouseHoles { get; set; } = [];
    public IReadOnlyList<RainbowRushObstacle> Markers { get; set; } = [];
    public IReadOnlyList<RainbowRushObstacle> Crescents { get; set; } = [];
    public IReadOnlyList<RainbowRushObstacle> Yinyangs { get; set; } = [];
    public IReadOnlyList<RainbowRushWall> Walls { get; set; } = [];
    public IReadOnlyList<RainbowRushCollectableSet> CollectableSets { get; set; } = [];
    public IReadOnlyList<RainbowRushSprayer> Sprayers { get; set; } = [];
    public IReadOnlyList<RainbowRushPaint> Paint { get; set; } = [];

    /// <summary>
    /// Built anew at each read. Walls, sprayers, paint and crayon sets are not of this type, so
    /// Setup and SetFogTexture go through them separately.
    /// </summary>
    private IEnumerable<RainbowRushObstacle> AllObstacles => [.. Fans, .. MouseHoles, .. Markers, .. Crescents, .. Yinyangs];

    public void Setup(RainbowRushSlideSectionRules? rules)
    {
        // Null keeps the rules of the last call, or the default ones before any were given.
        _rules = rules ?? _rules;
        Show(Fans, _rules.UseFan);
        Show(MouseHoles, _rules.UseMouseHole);
        Show(Markers, _rules.UseMarker);
        Show(Crescents, _rules.UseCrescent);
        Show(Yinyangs, _rules.UseYinYang);
        Show(Walls, _rules.UseWall);
        Show(Sprayers, _rules.UseSprayer);
        Show(Paint, _rules.UsePaint);
        foreach (var obstacle in AllObstacles)
            obstacle.Setup(_rules.Difficulty);
        foreach (var set in CollectableSets)
            set.SetActive(_rules.UseCollectables, _rules);
    }

    /// <summary>
    /// Gives one crayon the colour of the pet, and the others different ones. The harder it is, the more often none has it.
    /// </summary>
    public void SetColor(RainbowRushSimpleColorName color, int difficulty)
    {
        if (CollectableSets.Count == 0)
            return;
        var chance = App.Current.Get<Chance>();
        // A set already marked as correct keeps that role; a random one is picked only when none
        // is marked.
        var correct = CollectableSets.FirstOrDefault(set => set.IsCorrectColor) ?? chance.Pick(CollectableSets);
        // The first draw sets the upper bound of the second. At difficulty 0 the bound is at most
        // 0.4, so scarcity stays below 0.5 and one set gets the pet's colour. At difficulty 1 the
        // bound can reach 0.8, and a result of 0.5 or more leaves no set marked correct.
        var scarcity = chance.Range(0, MathF.Min(chance.Range(0, 0.4f * difficulty + 0.4f), 1));
        foreach (var set in CollectableSets)
        {
            if (set == correct && scarcity < 0.5f)
                set.Initialize(color, isCorrectColor: true);
            else
                set.Initialize(RainbowRushSimpleColorMethods.Random(color, RainbowRushSimpleColorName.White),
                    isCorrectColor: false);
        }
    }

    public void SetPaintColor(RainbowRushSimpleColorName color)
    {
        foreach (var puddle in Paint)
            puddle.SetColor(color);
    }

    public void SetSprayerColors(RainbowRushSimpleColorName color1, RainbowRushSimpleColorName color2)
    {
        foreach (var sprayer in Sprayers)
            sprayer.SetColors(color1, color2);
    }

    public void SetWallColor(RainbowRushSimpleColorName color)
    {
        foreach (var wall in Walls)
            wall.SetColor(color);
    }

    public void SetFogTexture(Texture fogTexture)
    {
        foreach (var obstacle in AllObstacles)
            obstacle.SetFogTexture(fogTexture);
        foreach (var wall in Walls)
            wall.SetFogTexture(fogTexture);
        foreach (var crayon in CollectableSets.SelectMany(set => set.Collectables))
            crayon.SetFogTexture(fogTexture);
        foreach (var sprayer in Sprayers)
            sprayer.SetFogTexture(fogTexture);
        foreach (var puddle in Paint)
            puddle.SetFogTexture(fogTexture);
    }

    /// <summary>
    /// A read-only list of any component type fits here, since such lists are covariant.
    /// </summary>
    private static void Show(IReadOnlyList<Component> things, bool isShown)
    {
        foreach (var thing in things)
            thing.Node.IsSwitchedOn = isShown;
    }
}
