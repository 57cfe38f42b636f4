namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>A gate that sprays one paint on the left and another on the right. Nobody gets both.</summary>
public sealed class RainbowRushSprayer : Component
{
    public required RainbowRushSprayZone Left { get; set; }
    public required RainbowRushSprayZone Right { get; set; }

    public void SetColors(RainbowRushSimpleColorName color1, RainbowRushSimpleColorName color2)
    {
        Left.SetColor(color1);
        Right.SetColor(color2);
    }

    public void SetFogTexture(Texture fogTexture)
    {
        Left.SetFogTexture(fogTexture);
        Right.SetFogTexture(fogTexture);
    }

    protected override void OnCreated() => Listen(SignalType.RainbowRushSpray, OnSpray);

    private void OnSpray(RainbowRushSprayZone zone)
    {
        if (zone != Left && zone != Right)
            return;
        Left.SetTriggered();
        Right.SetTriggered();
    }
}
