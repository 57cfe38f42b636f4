/*
 * Gives a freshly laid section its colour, textures, fog and theme. DecorateSection asks the
 * ColorSelector for the colour after that of the previous section, stores the place taken on the
 * section so that the next call can count on from it, and then goes through the materials of each
 * surface. What is done to a material depends on words in its name. Initialize must have run, as
 * the difficulty and the theme come from it.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>Dresses new sections: their colour, their patterns, and the distance that they come out of.</summary>
public sealed class RainbowRushSlideDecorator
{
    private const string Fog = "_FogTexture";

    private readonly List<Texture> _panels = [];
    private readonly List<Texture> _divots = [];
    private RainbowRushDifficultyController _difficultyController = null!;
    private RainbowRushTheme _theme;

    public required IReadOnlyList<Texture> DivotTextures { get; set; }
    public required IReadOnlyList<Texture> PanelTextures { get; set; }
    public required Texture BaseFogTexture { get; set; }
    public required Texture SpaceFogTexture { get; set; }
    public required Texture WinterFogTexture { get; set; }
    public required RainbowRushSlideColorSelector ColorSelector { get; set; }

    private Texture FogTexture => _theme switch
    {
        RainbowRushTheme.Space => SpaceFogTexture,
        RainbowRushTheme.Winter => WinterFogTexture,
        _ => BaseFogTexture,
    };

    public void Initialize(RainbowRushDifficultyController difficultyController, RainbowRushTheme theme) =>
        (_difficultyController, _theme) = (difficultyController, theme);

    public void DecorateSection(RainbowRushBaseSlideSection section, int previousColorPosition)
    {
        var color = ColorSelector.GetColor(_difficultyController.CurrentDifficulty, previousColorPosition + 1,
            _theme, out var colorNumber);
        // Can be 0 instead of the place asked for, when the selector begins a new cycle: after 5
        // it is asked for 6, but may hand back 0.
        section.ColorNumber = colorNumber;
        foreach (var renderer in section.Renderers)
        {
            // No pattern comes twice on one surface.
            Refill(_panels, PanelTextures);
            // Both lists start full for each renderer, so a surface must not have more panel or
            // divot materials than there are textures of that kind.
            Refill(_divots, DivotTextures);
            foreach (var material in renderer.OwnMaterials())
                Decorate(material, color);
        }

        section.Obstacles.SetFogTexture(FogTexture);
        section.SetTheme(_theme);
    }

    private static bool Is(Material material, string kind) => material.Name.Contains(kind, StringComparison.OrdinalIgnoreCase);

    private static void Refill(List<Texture> left, IReadOnlyList<Texture> all)
    {
        left.Clear();
        left.AddRange(all);
    }

    private static void TakePattern(Material material, List<Texture> left)
    {
        var pattern = App.Current.Get<Chance>().Pick(left);
        left.Remove(pattern);
        material.Set("_MainTex", pattern);
    }

    private void Decorate(Material material, Color color)
    {
        // A name with both words counts as a panel.
        if (Is(material, "panel"))
            TakePattern(material, _panels);
        else if (Is(material, "divot"))
            TakePattern(material, _divots);
        if (material.Has(Fog))
            material.Set(Fog, FogTexture);
        if (!Is(material, "paint"))
            material.Set("_Color", color);
    }
}
