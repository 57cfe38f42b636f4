/*
 * Builds a meadow with hills, plants, houses and dressed pets, and times how fast its pictures are
 * drawn at a given quality. Build sets up the scene once and gives back the arms, which the local
 * Draw then swings before each picture. For the light quality it also measures what the smoothing
 * of edges costs, as the difference between drawing with it and without.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Bench;

/// <summary>Eighteen pets that wave in a meadow full of flowers, as busy as the game's world gets.</summary>
internal static class MeadowFigures
{
    private static readonly (string Head, string Body, string Paws)[] Looks =
        [("FFAD52", "FF8A55", "EE4C80"), ("6CECC8", "40CFBF", "3A9BE0"), ("C79BFF", "9E72F0", "FF6FB1")];

    public static void Measure(Report report, PictureQuality quality)
    {
        using var app = new DrawingApp(1280, 800, GameFolders.Content);
        Renderer.Current.Quality = quality;
        var arms = Build(18);
        var frame = 0;
        void Draw()
        {
            frame++;
            // Arms swing up to 30 degrees either way, and a full swing takes about 63 pictures.
            // Adding i puts each arm out of step with the next.
            for (var i = 0; i < arms.Count; i++)
                arms[i].LocalAngles = new(0, 0, 30 * MathF.Sin(frame * 0.1f + i));
            Renderer.Current.DrawWindow();
            Renderer.Current.Device!.Finish();
        }

        var milliseconds = Report.MillisecondsOf(Draw);
        // Only what stands before the first bracket of the device's name goes into the title, so
        // "Chip (driver)" becomes "Chip".
        report.Add($"meadow with 18 pets, {quality} quality, {Renderer.Current.Device!.Name.Split('(')[0].Trim()}", 1000 / milliseconds, "pictures a second");
        report.Add($"meadow with 18 pets, {quality} quality, garbage of a frame", Report.BytesOf(Draw), "bytes");
        if (quality == PictureQuality.Light)
        {
            // This has to be taken while the filter is still on, since the figure without it is
            // subtracted below.
            var withFilter = Report.ProcessorMillisecondsOf(Draw);
            Renderer.Current.FiltersEdges = false;
            report.Add("meadow with 18 pets, Light quality, what smooth edges add", milliseconds - Report.MillisecondsOf(Draw), "ms");
            report.Add("meadow with 18 pets, Light quality, the same for all threads", withFilter - Report.ProcessorMillisecondsOf(Draw), "ms");
            // Switched on again so that the picture saved below has smooth edges.
            Renderer.Current.FiltersEdges = true;
        }

        if (Environment.GetEnvironmentVariable("BENCH_PICTURES") is { Length: > 0 } folder)
            File.WriteAllBytes(Path.Combine(folder, $"meadow-{quality}.png"), app.Look().EncodePng());
    }

    /// <summary>Gives the arms of all pets.</summary>
    private static List<Node> Build(int petCount)
    {
        var camera = new Node("Camera") { Position = new(0, 3, -10.4f) }.Add<Camera>();
        camera.FieldOfView = 29;
        camera.Node.LookAt(new(0, 1.62f, 0));
        new Node("Sky").Add<Backdrop>().Material = new("Sky");
        var hills = new Node("Hills").Add<Hills>();

        // The height comes from the hills, so they must be there first. The name of the model is
        // also the name of its mesh.
        Node Put(string model, float x, float z, float turn, float size)
        {
            var node = new Node(model) { Position = new(x, hills.HeightAt(x, z), z), LocalAngles = new(0, turn, 0), LocalScale = new(size) };
            node.Add<Model>().Mesh = Assets.Current.Find<Mesh>(model);
            return node;
        }

        Put("House", -5.4f, 8.4f, -18, 1.65f).Add<GroundShadow>().Radius = 1;
        Put("Tree", 5.6f, 7.6f, 10, 1.35f).Add<GroundShadow>().Radius = 0.6f;
        Put("Tree", 7.6f, 9.5f, 200, 1.2f).Add<GroundShadow>().Radius = 0.6f;
        Put("Mushroom", -1.72f, -2.75f, 60, 0.46f).Add<GroundShadow>();
        // Put sets a cloud on the ground, and this lifts it by 4.5.
        Put("Cloud", 6.9f, 14, 0, 1.2f).Position += new Vector3(0, 4.5f, 0);
        Put("Cloud", -7.4f, 15, 0, 1.2f).Position += new Vector3(0, 4.5f, 0);
        var random = new Random(7);
        // Five of eight are tufts, which makes 75 tufts and 45 flowers. The seed is fixed, but one
        // more or one less random number here changes all that follow.
        for (var i = 0; i < 120; i++)
            Put(i % 8 < 5 ? "Tuft" : "Flower", random.NextSingle() * 15 - 7.5f, random.NextSingle() * 8 - 4, random.Next(360), 0.9f + 0.6f * random.NextSingle());

        var arms = new List<Node>();
        for (var i = 0; i < petCount; i++)
        {
            // Three rows of six, each row 2.2 farther back and 0.4 to the side. Pet 7 is the
            // second in the second row: it stands at x -2.025 and z 0.2, and turns by 171 degrees.
            var pet = Put("PetBase", (i % 6 - 2.5f) * 1.35f + i / 6 * 0.4f - 0.4f, i / 6 * 2.2f - 2, 180 + i * 13 % 40 - 20, 1);
            pet.Add<GroundShadow>();
            foreach (var part in new[] { "PetPart_Antenna_01", "PetPart_Ears_01", "PetPart_Tail_01" })
            {
                var model = new Node(part, pet).Add<Model>();
                model.Mesh = Assets.Current.Find<Mesh>(part);
                model.BindTo(pet);
            }

            Dress(pet, Looks[i % Looks.Length]);
            // The names are compared by case, so a node called "Arm" would not wave.
            arms.AddRange(pet.SelfAndDescendants().Where(node => node.Name.StartsWith("arm", StringComparison.Ordinal)));
        }

        return arms;
    }

    private static void Dress(Node pet, (string Head, string Body, string Paws) look)
    {
        foreach (var material in pet.FindAll<Model>().SelectMany(model => model.OwnMaterials()))
        {
            // What follows the last dash chooses the colour: "x-head" takes the one for the head.
            // Materials with another ending keep theirs.
            var color = material.Name.Split('-')[^1] switch { "head" => look.Head, "body" => look.Body, "paws" => look.Paws, _ => "" };
            if (color.Length == 0)
                continue;
            material.Set("_Color", Color.Hex(color));
            material.Set("_LowColor", Color.Clear);
        }
    }
}
