/*
 * Lays out a grid of plants when the scene is entered, with a column for each seed type and a row
 * for each fertilizer shape. Enter walks through both enums and has Put hang a node at each place,
 * where the plant builder then makes the plant. Grown plants can be reached afterwards through
 * Plants; the row of sprouts below them is only for looking at.
 */
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.GardenAr.Garden;
using static Pelmora.Save.GardeningPlantData;

namespace Pelmora.Testing;

/// <summary>A sheet of all pairs of plant and flower, for the eyes of whoever changes one.</summary>
public sealed class GardenProof : LocationController
{
    private const float Step = 0.44f;

    public static readonly (Color First, Color Second, Color Third) Colors =
        (Color.Hex("FF5F8F"), Color.Hex("FFD43B"), Color.Hex("3D8BFF"));

    /// <summary>
    /// Indexed by the enum values themselves, so both enums have to count up from zero without
    /// gaps.
    /// </summary>
    public GardeningPlant[,] Plants { get; } =
        new GardeningPlant[Enum.GetValues<GardeningSeedType>().Length, Enum.GetValues<GardeningFertilizerType>().Length];

    public override string Parent => "TitleSplash";
    public override bool ShowBars => false;

    protected override void Enter()
    {
        foreach (var seed in Enum.GetValues<GardeningSeedType>())
        {
            foreach (var shape in Enum.GetValues<GardeningFertilizerType>())
                Plants[(int)seed, (int)shape] = Put(seed, (int)shape, GardeningPlantGrowthStage.Grown, shape);
            // The number of shapes is one more than the last row's index, so the sprout stands
            // right beneath the grown plants.
            Put(seed, Enum.GetValues<GardeningFertilizerType>().Length, GardeningPlantGrowthStage.Sprout, default);
        }

        Entered();
    }

    private GardeningPlant Put(GardeningSeedType seed, int row, GardeningPlantGrowthStage growth, GardeningFertilizerType shape)
    {
        // Rows run downwards: seed 2 in row 3 stands at x 0.88, y -1.44.
        var place = new Node($"{seed} {shape}", Node) { LocalPosition = new((int)seed * Step, -row * 0.48f, 0),
            LocalAngles = new(-8, 0, 0) };
        var data = new GardeningPlantData
        {
            PlantType = seed,
            Growth = growth,
            Flowers = [new(shape, Colors.First, Colors.Second, Colors.Third, 0, 1)],
        };
        return Managers.PlantBuilder.CreatePlant(data, place, includeDirt: false, isColliderActive: false, isInPot: true);
    }
}
