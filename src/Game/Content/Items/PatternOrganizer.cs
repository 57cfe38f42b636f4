/*
 * Indexes the templates by id and builds each pattern item from its data and the template this
 * refers to. The constructor fills the index, HasTemplate checks entries against it, and
 * CreatePattern counts on that check having passed.
 */
namespace Pelmora.Content.Items;

/// <summary>Makes the patterns that a child can paint with, each from its template.</summary>
public sealed class PatternOrganizer
{
    private readonly Dictionary<string, RoughPatternData> _templates = [];

    public PatternOrganizer(RoughPatternsData? data)
    {
        // Null data leaves the index empty, so HasTemplate then turns every pattern down. Of two
        // templates with the same id the later one counts.
        foreach (var template in data?.Patterns ?? [])
            _templates[template.Id] = template;
    }

    public IReadOnlyDictionary<string, RoughPatternData> PatternTemplates => _templates;

    /// <summary>Logs a pattern that has none.</summary>
    public bool HasTemplate(PatternData pattern)
    {
        if (_templates.ContainsKey(pattern.RoughPatternId))
            return true;
        Log.Warning($"There is no template: {pattern.RoughPatternId} for the pattern: {pattern.Id}");
        return false;
    }

    /// <summary>The pattern is there at once, and its pictures come one by one.</summary>
    internal PatternItem CreatePattern(PatternData data, ItemAssets assets)
    {
        // Throws for an id that HasTemplate would turn down.
        var template = _templates[data.RoughPatternId];
        var item = new PatternItem(data, template);
        assets.Load<Texture>(template.PatternId, image => item.TemplateImage = image,
            () => Log.Warning($"Template Image for Pattern was not found: {template.PatternId}"));
        // The thumb "Dots" asks for "Dots_Thumb" and "Dots_Roller", and for "Dots_Grad" if a child
        // made the pattern.
        assets.Load<Picture>(data.TextureThumb + "_Thumb", thumb => item.Thumbnail = thumb, null);
        assets.Load<Picture>(data.TextureThumb + "_Roller", roller => item.Roller = roller, null);
        if (data.UserGenerated)
        {
            assets.Load<Texture>(data.TextureThumb + "_Grad", gradient => item.GradientImage = gradient,
                () => Log.Error($"Cound not find the gradient image for: {data.TextureThumb}_Grad"));
        }

        return item;
    }
}
