namespace Pelmora.World.Overworld;

/// <summary>The colours and strengths of the world's two lights in a district.</summary>
public sealed class SceneLightingSettings
{
    public Color Color1 { get; set; } = Color.White;
    public Color Color2 { get; set; } = Color.White;
    public float Intensity1 { get; set; } = 1;
    public float Intensity2 { get; set; }
}
