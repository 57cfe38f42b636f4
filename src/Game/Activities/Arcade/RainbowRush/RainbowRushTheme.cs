namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>What the slide leads through.</summary>
public enum RainbowRushTheme
{
    Default,
    Space,
    Winter,
}

public static class RainbowRushThemes
{
    /// <summary>In the weeks around the new year it is always winter; else the sign decides that leads here.</summary>
    public static RainbowRushTheme Choose(string selector, DateTime localNow)
    {
        if (localNow is { Month: 12, Day: >= 16 } or { Month: 1 }
            || selector.Contains("winter", StringComparison.OrdinalIgnoreCase))
            return RainbowRushTheme.Winter;
        return selector.Contains("space", StringComparison.OrdinalIgnoreCase) ? RainbowRushTheme.Space : RainbowRushTheme.Default;
    }
}
