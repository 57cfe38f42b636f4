/*
 * Writes small records as JSON, reads them back and checks how the reader treats old, foreign and
 * broken text. Filled is the exact text for a full Toy, so it fixes the order of the keys and the
 * form of each value. The classes at the end exist for these tests: their field order, starting
 * values and attributes are what the expected texts rest on, so a change there has to be made in
 * the texts too.
 */
using System.Numerics;
using System.Text.Json.Serialization;
using Pelmora.Engine.Files;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Files;

public sealed class RecordJsonTests
{
    /// <summary>
    /// The number in _offset is 2^53 + 1, which a double cannot hold, so reading it through one
    /// would change it. Infinity has no number in JSON and is stored as text.
    /// </summary>
    private const string Filled =
        """{"Id":"Ä \"7\"","Kind":2,"Size":1.5,"_offset":9007199254740993,"Tint":{"r":1,"g":0.5,"b":0,"a":1},"Place":{"x":1,"y":-2}"""
        + ""","Names":["a"],"Counts":{"_keys":["cat"],"_values":[3]},"Inner":{"Id":"in","Far":{"x":"Infinity","y":0,"z":0}}}""";

    [Test]
    public void ARecordComesBackAsItWasStored()
    {
        var toy = RecordJson.Read<Toy>(Filled);

        Assert.Multiple(() =>
        {
            Assert.That(toy.Tint, Is.EqualTo(new Color(1, 0.5f, 0)));
            Assert.That(toy.Offset, Is.EqualTo(9007199254740993));
            Assert.That(toy.Inner!.Far.X, Is.EqualTo(float.PositiveInfinity));
            Assert.That(RecordJson.Write(toy), Is.EqualTo(Filled));
            Assert.That(RecordJson.WriteBytes(toy), Is.EqualTo(System.Text.Encoding.UTF8.GetBytes(Filled)));
        });
    }

    [Test]
    public void WhatIsAbsentIsWrittenAsAnEmptyValue()
    {
        var toy = new Toy { Id = null!, Names = null!, Counts = null!, Inner = null };

        // A missing text or list becomes an empty one, but a missing Inner is written as a new
        // Part, with the "new" that its constructor gives it. IsBig, Offset and Shown do not
        // appear.
        Assert.That(RecordJson.Write(toy), Is.EqualTo(
            """{"Id":"","Kind":0,"Size":1,"_offset":0,"Tint":{"r":1,"g":1,"b":1,"a":1},"Place":{"x":0,"y":0}"""
            + ""","Names":[],"Counts":{"_keys":[],"_values":[]},"Inner":{"Id":"new","Far":{"x":0,"y":0,"z":0}}}"""));
        Assert.That(RecordJson.Write(new Toy { Names = ["a", null!] }), Does.Contain("""["a",""]"""));
    }

    /// <summary>
    /// Toy starts with Names "first" and Size 1, so these values show which keys were passed over.
    /// Keys are matched by case, which is why "names" changes nothing.
    /// </summary>
    [TestCase("""{"Size":1}""", "first", 1)]
    [TestCase("""{"Names":null,"Size":2}""", "first", 2, TestName = "Nothing leaves what the constructor made")]
    [TestCase("""{"_names":["old"]}""", "old", 1, TestName = "A former name is still read")]
    [TestCase("""{"Unknown":{"a":[1]},"names":["no"],"IsBig":true,"Names":["new"]}""", "new", 1,
        TestName = "Unknown keys are passed over")]
    public void OldAndStrangeFilesAreRead(string json, string name, float size)
    {
        var toy = RecordJson.Read<Toy>(json);

        Assert.That((toy.Names[0], toy.Size), Is.EqualTo((name, size)));
    }

    /// <summary>
    /// A null in a list is refused here, though the writer turns one into an empty text. An object
    /// without any key of a Toy is no Toy, and in the last case the only known keys are those that
    /// Thing declares.
    /// </summary>
    [TestCase("")]
    [TestCase("null")]
    [TestCase("""{"Id":"cut  """)]
    [TestCase("""{"Names":"text"}""")]
    [TestCase("""{"Names":["a",null]}""")]
    [TestCase("""{"Size":1e999999999999}{}""")]
    [TestCase("{}")]
    [TestCase("""{"x":1}""")]
    [TestCase("""{"Id":"new","Kind":1,"Pets":[]}""", TestName = "Another thing is refused, though it has an id too")]
    public void WhatIsNoRecordIsRefused(string json) =>
        Assert.That(() => RecordJson.Read<Toy>(json), Throws.TypeOf<InvalidDataException>());

    /// <summary>
    /// The moment is a count of ticks, which has to fit into a DateTime. Outside that range the
    /// field keeps the 7 of its constructor, and the rest of the record is still read.
    /// </summary>
    [TestCase(638000000000000000, 638000000000000000)]
    [TestCase(-1, 7, TestName = "No moment lies before the calendar begins")]
    [TestCase(long.MaxValue, 7, TestName = "No moment lies after the calendar ends")]
    public void ANumberThatIsNoMomentIsPassedOver(long stored, long read) =>
        Assert.That(RecordJson.Read<Birthday>($$"""{"Born":{{stored}}}""").Born, Is.EqualTo(read));

    [Test]
    public void ATextNestedWithoutEndIsRefused()
    {
        // A reader that called itself for each level could run out of stack here, which ends the
        // process and cannot be caught. The refusal has to come as an exception.
        var json = string.Concat(Enumerable.Repeat("""{"Unknown":""", 200_000));

        Assert.That(() => RecordJson.Read<Toy>(json), Throws.TypeOf<InvalidDataException>());
    }

    [Test]
    public void UnknownKeysFollowTheirEntryButBringNoEntryBack()
    {
        const string Earlier = """{"Toys":[{"Id":"gone","Age":1},{"Id":"kite","Age":2,"_names":["old"]}]}""";

        // Entries are matched by Id and not by place: the kite moves from second to first and
        // keeps its own Age 2, not the 1 of the entry that was first. The ball is new and has no
        // Age.
        var json = RecordJson.WriteOver(Earlier, new Chest { Toys = [new() { Id = "kite" }, new() { Id = "ball" }] });

        Assert.That(System.Text.Json.Nodes.JsonNode.Parse(json)!["Toys"]!.AsArray().Select(toy => $"{toy!["Id"]}{toy["Age"]}"),
            Is.EqualTo(new[] { "kite2", "ball" }));
        Assert.That(json, Does.Not.Contain("old"), "A former name would undo what is written under the new one.");
    }

    public enum Kind
    {
        Ball,
        /// <summary>
        /// The gap before 2 shows that the number of the value is stored, not its place in the
        /// list.
        /// </summary>
        Kite = 2,
    }

    /// <summary>
    /// Its fields are written before those of the class that derives from it.
    /// </summary>
    public abstract class Thing
    {
        public string Id = "new";
        public Kind Kind;
    }

    public sealed class Toy : Thing
    {
        public float Size = 1;
        /// <summary>
        /// Private, and stored under its own name only because of the attribute. Offset gives the
        /// test a way to it.
        /// </summary>
        [JsonInclude] private long _offset;
        public Color Tint = Color.White;
        public Vector2 Place;
        [FormerName("_names")] public List<string> Names = ["first"];
        public Counts Counts = new();
        public Part? Inner;
        [JsonIgnore] public int Shown = 3;

        public bool IsBig => Size > 1;
        public long Offset { get => _offset; set => _offset = value; }
    }

    public sealed class Chest
    {
        public List<Toy> Toys = [];
    }

    public sealed class Birthday
    {
        [Ticks] public long Born = 7;
    }

    public sealed class Counts
    {
        [JsonInclude] private List<string> _keys = [];
        [JsonInclude] private List<int> _values = [];
    }

    public sealed class Part
    {
        public string Id = "new";
        public Vector3 Far;
    }
}
