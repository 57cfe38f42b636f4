using Pelmora.Activities.Arcade.RainbowRush.Contents;

namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>A piece of the slide, on the root of its template. It ends where its attach points are.</summary>
public abstract class RainbowRushBaseSlideSection : Component
{
    private string? _ownName;
    private int _number;

    public string ID { get; set; } = "";
    public bool IsTunnel { get; set; }

    /// <summary>All that can lie on it.</summary>
    public RainbowRushSlideSectionObstacles Obstacles { get; set; } = new();

    /// <summary>The surface. Materials with "paint" in their names keep their colours.</summary>
    public IReadOnlyList<Drawable> Renderers { get; set; } = [];
    public IReadOnlyList<Node> WinterObjects { get; set; } = [];

    /// <summary>Counts from the beginning of the run.</summary>
    public int Number
    {
        get => _number;
        set => Node.Name = $"{_number = value}: {_ownName ??= Node.Name}";
    }

    /// <summary>Its place in the cycle of colours.</summary>
    public int ColorNumber { get; set; }

    /// <summary>Runs when the pet comes onto it.</summary>
    public Action? OnEnterCallback { get; set; }

    public abstract float Length { get; }

    /// <summary>One for each way out; none where the slide ends for now.</summary>
    public abstract IReadOnlyList<RainbowRushBaseSlideSection?> NextSections { get; }
    public abstract int MaxConnections { get; }
    public abstract RainbowRushBaseSlideSection? NextSection { get; set; }

    protected RainbowRushSlideSectionRules Rules { get; private set; } = new();

    public abstract RainbowRushBaseSlideSection? GetNextSection(Vector3 petPosition);
    public abstract Vector3 GetPosition(float currentPosition, Vector3 petPosition);

    /// <summary>All open ends ahead, this one itself among them if it has one.</summary>
    public abstract IReadOnlyList<RainbowRushBaseSlideSection> GetFarthestSections();
    public abstract void AddSection(RainbowRushBaseSlideSection section, int position);

    public void Initialize(RainbowRushSimpleColorName color, RainbowRushSlideSectionRules? rules)
    {
        Rules = rules ?? Rules;
        SetColor(color, 0);
        Obstacles.Setup(Rules);
    }

    /// <summary>Gives the crayons the colours for a pet of this one, from this many sections ahead on.</summary>
    public virtual void SetColor(RainbowRushSimpleColorName color, int count)
    {
        if (count < 1)
            Obstacles.SetColor(color, Rules.Difficulty);
    }

    /// <summary>Colours one of two tracks that lie on the same section.</summary>
    public virtual void SetTrackColor(RainbowRushSimpleColorName color, bool left) { }

    public void SetBaseTrackColor(RainbowRushSimpleColorName color) =>
        ColorTrack(color, static name => !name.Contains("paint", StringComparison.OrdinalIgnoreCase));

    public void SetTheme(RainbowRushTheme theme)
    {
        foreach (var thing in WinterObjects)
            thing.IsSwitchedOn = theme == RainbowRushTheme.Winter;
    }

    /// <summary>Lighter than the pet and the walls of this colour, so that both stand out.</summary>
    protected void ColorTrack(RainbowRushSimpleColorName color, Predicate<string> isMeant)
    {
        var light = Color.Lerp(color.GetPaint(), Color.White, 0.35f);
        foreach (var renderer in Renderers)
        {
            foreach (var material in renderer.OwnMaterials())
            {
                if (isMeant(material.Name))
                    material.Set("_Color", light);
            }
        }
    }
}
