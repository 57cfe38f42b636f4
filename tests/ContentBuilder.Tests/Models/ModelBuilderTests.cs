/*
 * Builds models from lines of clay text and checks the meshes by geometry: distances, volume,
 * bones, parts and facing. Build writes the text to a .clay file in the test's own folder, runs
 * the builder and returns the meshes by name, with the coarser versions and the fits for other
 * wearers beside the main one. Models that grow on another need that other's file in the folder
 * first, so those tests write it themselves before they call Build. The expected numbers follow
 * from the radii and places in the text.
 */
using System.Numerics;
using Pelmora.ContentBuilder.Models;
using Pelmora.Engine.Drawing;

namespace Pelmora.ContentBuilder.Tests.Models;

public sealed class ModelBuilderTests
{
    /// <summary>
    /// The star mirrors a bone or ball across x = 0, so one hand line gives hand_l and hand_r.
    /// </summary>
    private const string Bear = """
        # A head on a hip, with a hand on each side.
        creature
        detail 40
        colour fur #FFAA00
        colour paw #FF0000
        bone hips at 0 0 0
        bone* hand on hips at 1 0 0
        on hips
        ball fur at 0 0 0 radius 0.5
        on hand
        ball* paw at 1 0 0.2 radius 0.3
        """;

    /// <summary>
    /// The head is a ball of 0.4 around y = 1.1, so the bone "top" at 1.5 sits right on its crown.
    /// The tests of feelers and tail rely on these numbers.
    /// </summary>
    private const string Cat = """
        creature
        detail 40
        colour fur #FFAA00
        bone hips at 0 0 0
        bone chest on hips at 0 0.5 0
        bone head on chest at 0 0.8 0
        bone top on head at 0 1.5 0
        bone tail on hips at 0.3 0 0
        on hips
        ball fur at 0 0 0 radius 0.3
        on chest
        ball fur at 0 0.5 0 radius 0.3
        on head
        ball fur at 0 1.1 0 radius 0.4
        """;

    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-clay-").FullName;

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void ABallIsRoundClosedAndFacesOutwards()
    {
        var mesh = Build("Ball", "colour skin #FF8FB0\nball skin at 0 1 0 radius 0.5")["Ball"];

        Assert.That(mesh.Positions.Select(place => Vector3.Distance(place, Vector3.UnitY)), Is.All.EqualTo(0.5f).Within(0.002f));
        // Each triangle spans a tetrahedron with the origin, and their signed volumes add up to
        // that of a closed mesh, here about 0.524. Triangles wound the other way would make it
        // negative, and a hole would change the sum.
        var volume = mesh.Indices.Chunk(3).Sum(corners =>
            Vector3.Dot(mesh.Positions[corners[0]], Vector3.Cross(mesh.Positions[corners[1]], mesh.Positions[corners[2]])) / 6);
        Assert.That(volume, Is.EqualTo(4 / 3f * MathF.PI * 0.125f).Within(0.01f), "clockwise from outside, with z going away");
        Assert.That(mesh.Indices.Length / 3, Is.LessThan(5000), "even places need few triangles");
    }

    [Test]
    public void ADrumThatIsAllRimIsAPancake()
    {
        var mesh = Build("Pancake", "colour dough #FFC070\ncone dough at 0 0 0 radius 1 height 0.5 round 0.25")["Pancake"];

        // A rim of 0.25 at top and bottom uses up the whole height of 0.5, the extreme case of
        // rounding. The drum must still reach its full radius of 1 and half its height above the
        // middle.
        Assert.That((mesh.Positions.Max(place => place.X), mesh.Positions.Max(place => place.Y)),
            Is.EqualTo((1f, 0.25f)).Within(0.01f));
    }

    [Test]
    public void ClayFollowsTheBoneOfItsSide()
    {
        var mesh = Build("Bear", Bear)["Bear"];

        Assert.That(mesh.Bones.Select(bone => bone.Name), Is.EqualTo(new[] { "hips", "hand_l", "hand_r" }));
        // The bear looks along z, so its left is where x is negative.
        Assert.That(StrongestBoneAt(mesh, new(-1, 0, 0.2f)), Is.EqualTo("hand_l"));
        Assert.That(StrongestBoneAt(mesh, new(1, 0, 0.2f)), Is.EqualTo("hand_r"));
        Assert.That(StrongestBoneAt(mesh, new(0, 0.5f, 0)), Is.EqualTo("hips"));
    }

    [Test]
    public void EachColourIsAPartWithItsMaterial()
    {
        var built = Build("Bear", Bear);
        var parts = built["Bear"].Parts;

        Assert.That(parts.Select(part => (part.Slot, part.Material)),
            Is.EqualTo(new[] { ("fur", "Bear-fur"), ("paw", "Bear-paw") }));
        Assert.That(built.Keys, Is.EquivalentTo(new[] { "Bear", "Bear-SD", "Bear-LD" }));
        // A triangle is three indices, so comparing lengths compares triangle counts. Together the
        // two limits keep LD below 0.5 * 0.8 = 0.4 of the full model.
        Assert.That(built["Bear-SD"].Indices, Has.Length.LessThan(built["Bear"].Indices.Length / 2));
        Assert.That(built["Bear-LD"].Indices, Has.Length.LessThan(built["Bear-SD"].Indices.Length * 0.8));
        Assert.That(built["Bear-LD"].Parts, Has.Count.EqualTo(2), "no colour is lost");
    }

    [Test]
    public void WhatGrowsOnAModelIsOnlyWhatStandsOut()
    {
        // The ear's text names Bear, which the builder looks up in the same folder, so the file
        // must be there before Build runs.
        File.WriteAllText(Path.Combine(_folder, "Bear.clay"), Bear);
        var ear = Build("Ear", "grows on Bear\non hips\nball fur at 0 0.6 0 radius 0.2 blend 0.1")["Ear"];

        // Unblended, the ear and the body would meet at y = (0.25 - 0.04 + 0.36) / 1.2 = 0.475.
        // The blend spreads the foot further down, hence the room to 0.3.
        Assert.That(ear.Positions.Min(place => place.Y), Is.InRange(0.3f, 0.5f));
        // The body has a radius of 0.5, so a corner nearer to the origin would be hidden inside
        // the bear.
        Assert.That(ear.Positions.Select(place => place.Length()), Is.All.GreaterThan(0.499f));
        // The ear touches the hips alone but carries all three bones of the bear.
        Assert.That(ear.Bones, Has.Count.EqualTo(3));
    }

    [Test]
    public void APartSitsFirmlyOnEachOfItsWearers()
    {
        File.WriteAllText(Path.Combine(_folder, "Cat.clay"), Cat);
        // The kitten's head shrinks from 0.4 to 0.3 around the same middle, so its crown and the
        // bone "top" both sink from 1.5 to 1.4.
        File.WriteAllText(Path.Combine(_folder, "Kitten.clay"), Cat.Replace("0 1.5 0", "0 1.4 0").Replace("0.4", "0.3"));
        var feelers = Build("Feeler", "grows on Cat\nfits Kitten\non top\npill fur at 0 1.5 0 to 0 1.8 0 radius 0.1");

        // The pill ends at 1.8 and its radius adds 0.1, which gives 1.9 on the cat; on the kitten
        // the whole feeler sits 0.1 lower.
        foreach (var (name, headSize, tip) in new[] { ("Feeler", 0.4f, 1.9f), ("Feeler/Kitten", 0.3f, 1.8f) })
        {
            var feeler = feelers[name];
            // Height above the skin of the head: 0 at the foot means that it neither floats nor
            // sinks in.
            var heights = feeler.Positions.Select(place => Vector3.Distance(place, new(0, 1.1f, 0)) - headSize).ToArray();
            Assert.That((heights.Min(), feeler.Positions.Max(place => place.Y)), Is.EqualTo((0f, tip)).Within(0.01f), name);
            // What moves the feeler must not pull its foot off the head.
            var foot = heights.Zip(feeler.BoneIndices, feeler.BoneWeights).Where(corner => corner.First < 0.005f);
            Assert.That(foot.Select(corner => (feeler.Bones[(int)corner.Second.X].Name, corner.Third.X > 0.9f)),
                Is.All.EqualTo(("head", true)));
        }
    }

    [Test]
    public void ATailThatComesNearTheHeadDoesNotStickToIt()
    {
        File.WriteAllText(Path.Combine(_folder, "Cat.clay"), Cat);
        // The tail ends at (0.45, 1), about 0.461 from the middle of the head. Less the radii of
        // 0.4 and 0.06, the gap is about 0.001, close enough for a choice by distance to go wrong.
        var tail = Build("Tail", "grows on Cat\non tail\npill fur at 0.25 0 0 to 0.7 0.5 0 to 0.45 1 0 radius 0.06")["Tail"];

        var tip = tail.Positions.Zip(tail.BoneIndices).Where(corner => corner.First.Y > 0.9f);
        // All.EqualTo also holds for an empty list, so the test first asks for corners above 0.9.
        Assert.That(tip.Select(corner => tail.Bones[(int)corner.Second.X].Name), Is.Not.Empty.And.All.EqualTo("tail"));
    }

    [Test]
    public void WhatTumblesHasItsBeadsOnBothSides()
    {
        var mesh =
            Build("Ball",
                "tumbles\ncolour skin #FF8FB0\ncolour dot #FFFFFF\nball skin at 0 0 1 radius 0.5\nbead dot at 0 0 radius 0.1")["Ball"];

        // The dot is the second and last colour, so its triangles run from its first index to the
        // end. They are grouped by depth rounded to halves: -1.48 becomes -1.5. The sign of the
        // summed normals tells which way a bead faces.
        var beads = mesh.Indices.Skip(mesh.Parts[1].FirstIndex).Select(corner => mesh.Positions[corner]).Chunk(3)
            .GroupBy(corners => MathF.Round(corners[0].Z * 2) / 2)
            .Select(bead => (Depth: bead.Key,
                Facing: MathF.Sign(bead.Sum(corners => Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).Z))));
        // The ball lies between -0.5 and -1.5 in the mesh, and the bead on either side must look
        // away from its middle.
        Assert.That(beads, Is.EquivalentTo(new[] { (-1.5f, -1), (-0.5f, 1) }));
    }

    [Test]
    public void EyesFollowTheCurveOfTheHead()
    {
        var mesh = Build("Head", """
            colour skin #FF8FB0
            colour eye #402010 shader ToyEye
            ball skin at 0 0 0 radius 0.5
            bead* eye at 0.2 0 radius 0.15
            """)["Head"];

        var places = mesh.Indices.Skip(mesh.Parts[1].FirstIndex).Select(corner => mesh.Positions[corner]).ToArray();
        // The eye is laid onto the ball of radius 0.5, so its corners keep that distance from the
        // middle; a flat disc would leave the curve.
        Assert.That(places.Select(place => place.Length()), Is.All.EqualTo(0.5f).Within(0.03f));
        // The middle at 0.2 and the radius of 0.15 reach to 0.35, measured straight across and not
        // along the curve.
        Assert.That(places.Max(place => place.X), Is.InRange(0.3f, 0.36f), "as wide as it was made");
    }

    [TestCase("bal skin at 0 0 0 radius 1", "there is no 'bal'")]
    [TestCase("ball skn at 0 0 0 radius 1", "there is no colour 'skn'")]
    [TestCase("ball skin at 0 0 0", "'radius' is missing")]
    [TestCase("ball skin at 0 0 0 radius 1 size 2", "'ball' does not know 'size'")]
    [TestCase("ball skin at 0 radius 1", "'at' wants 2 to 3 numbers, not 1")]
    [TestCase("on hip", "there is no bone 'hip'")]
    [TestCase("colour eye #12", "'#12' is no colour")]
    [TestCase("pill skin at 0 0 0 radius 1", "'pill' wants 'to' and a second place")]
    public void FaultsNameTheirLine(string line, string fault)
    {
        var exception = Assert.Throws<ContentException>(() => Build("Ball", $"colour skin #FF8FB0\n{line}"));
        Assert.That((exception!.Path, exception.Line, exception.Message), Is.EqualTo(("Ball.clay", 2, fault)));
    }

    private Dictionary<string, Mesh> Build(string name, string text)
    {
        File.WriteAllText(Path.Combine(_folder, name + ".clay"), text);
        // Files of other kinds are left out before Mesh.Read sees them. ToDictionary runs through
        // the whole result, so a fault raised late still shows here, and two meshes of one name
        // would throw.
        return new ModelBuilder().Build(new(_folder, name + ".clay", name, ".clay", new Dictionary<string, string>()))
            .Where(file => file.Kind == Mesh.Kind).ToDictionary(file => file.Name, Mesh.Read);
    }

    /// <summary>
    /// Takes the corner nearest to the place and reads its first bone slot, which counts as the
    /// strongest; the place itself need not lie on the mesh.
    /// </summary>
    private static string StrongestBoneAt(Mesh mesh, Vector3 place)
    {
        var corner = Enumerable.Range(0, mesh.Positions.Length).MinBy(i => Vector3.Distance(mesh.Positions[i], place));
        return mesh.Bones[(int)mesh.BoneIndices[corner].X].Name;
    }
}
