namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>What all things on the slide do to their looks.</summary>
internal static class Tints
{
    public static void Tint(IReadOnlyList<Drawable> renderers, RainbowRushSimpleColorName color)
    {
        for (var i = 0; i < renderers.Count; i++)
            renderers[i].Color = color.GetPaint().WithAlpha(renderers[i].Color.A);
    }

    /// <summary>Only for materials that know of the fog.</summary>
    public static void SetFogTexture(IReadOnlyList<Drawable> renderers, Texture fog)
    {
        foreach (var renderer in renderers)
        {
            if (!renderer.Materials.Any(material => material.Has("_FogTexture")))
                continue;
            foreach (var material in renderer.OwnMaterials().Where(material => material.Has("_FogTexture")))
                material.Set("_FogTexture", fog);
        }
    }
}
