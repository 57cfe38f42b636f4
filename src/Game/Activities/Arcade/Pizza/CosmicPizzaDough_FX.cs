/*
 * Dyes, places and plays a puff of particles for the three moments of dough making. SetColor dyes
 * the particles; PlaceDough, FlattenDough and ShapeDough then go through Puff, which looks up
 * height and size by stage.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The puff of flour when the dough changes its shape.</summary>
public sealed class CosmicPizzaDough_FX : Component
{
    private enum Stage
    {
        Place,
        Flatten,
        Shape,
    }

    public Color ColorTan { get; set; } = Color.White;
    public Color ColorPink { get; set; } = Color.White;
    public Color ColorYellow { get; set; } = Color.White;
    public Color ColorBlue { get; set; } = Color.White;
    public Color ColorCandyCane { get; set; } = Color.White;

    /// <summary>The first one plays the others below it.</summary>
    public IReadOnlyList<Particles> Particles { get; set; } = [];

    /// <summary>What is moved and sized for each stage.</summary>
    public required Node Transform { get; set; }

    // Three each: placing, flattening, shaping.
    public IReadOnlyList<float> YValues { get; set; } = [];
    /// <summary>
    /// Read with the same index as YValues, so both lists need an entry for each stage.
    /// </summary>
    [OneForEach(nameof(YValues))] public IReadOnlyList<float> Scales { get; set; } = [];

    public void SetColor(CosmicPizzaDoughs.Type dough)
    {
        // Red dough takes ColorPink; Tan and a value without its own case fall through to
        // ColorTan.
        var color = dough switch
        {
            CosmicPizzaDoughs.Type.Yellow => ColorYellow,
            CosmicPizzaDoughs.Type.Blue => ColorBlue,
            CosmicPizzaDoughs.Type.Red => ColorPink,
            CosmicPizzaDoughs.Type.CandyCane => ColorCandyCane,
            _ => ColorTan,
        };
        foreach (var particles in Particles)
            particles.Dye(color);
    }

    public void PlaceDough() => Puff(Stage.Place);
    public void FlattenDough() => Puff(Stage.Flatten);
    public void ShapeDough() => Puff(Stage.Shape);

    private void Puff(Stage stage)
    {
        // FlattenDough is stage 1 and reads YValues[1] and Scales[1]. Position and size are set
        // before Play, so the puff starts where it belongs.
        Transform.LocalPosition = new(0, YValues[(int)stage], 0);
        Transform.LocalScale = new(Scales[(int)stage]);
        Particles[0].Play();
    }
}
