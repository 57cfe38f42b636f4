namespace Pelmora.Activities.Pet.Dance;

/// <summary>While a season lasts, the sprites below this node show its toys in turn.</summary>
public sealed class SeasonOrnaments : Component
{
    protected override void OnStart()
    {
        if (Managers.ThemeManager.CurrentTheme?.DecorDefinition?.ActivityMapIcons is not { Count: > 0 } toys)
            return;
        foreach (var (i, ornament) in Node.FindAll<Sprite>().Index())
            (ornament.Picture, ornament.Color) = (toys[i % toys.Count], Color.White);
    }
}
