/*
 * Checks the rules behind the letters game without starting a headless game: which pack a date
 * gives, in what order words are picked, how tiles are mixed and when a shape counts as filled.
 * The objects are built directly from small data, and chance is seeded, so a failing case can be
 * repeated.
 */
using System.Globalization;
using System.Numerics;
using Pelmora.Activities.Learning.Letters;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Activities.Learning.Letters;

public sealed class LettersRulesTests
{
    [TestCase("2027-02-28T23:59", "", "usual", TestName = "Before an event the default pack is played")]
    [TestCase("2027-02-28T23:59", "wished", "wished", TestName = "A launch may wish for another")]
    [TestCase("2027-02-28T23:59", "lost", "first", TestName = "An unknown pack gives the first")]
    [TestCase("2027-03-01T00:00", "wished", "march", TestName = "An event comes before the wish")]
    [TestCase("2027-03-05T12:00", "", "feast", TestName = "Of two events the later one counts")]
    [TestCase("2027-03-10T00:00", "", "march", TestName = "The first instant of the end day belongs to an event")]
    [TestCase("2027-03-10T00:01", "", "usual", TestName = "The rest of that day does not")]
    public void PackOfTheDay(string now, string wish, string pack)
    {
        var data =
            new LettersData { Words = [.. "first usual wished march feast".Split(' ')
                .Select(id => new WordPackData { Id = id })] };
        // The third event ends on 32 March, a day that does not exist, so it must be passed over.
        // If it counted, the case one minute into 10 March would give feast instead of usual.
        var schedule = new LettersScheduleData
        {
            DefaultWordPackId = "usual",
            WordEvents = [InMarch(1, 10, "march"), InMarch(5, 6, "feast"), InMarch(1, 32, "feast")],
        };
        Assert.That(WordPacks.Choose(data, schedule, false, wish, DateTime.Parse(now, CultureInfo.InvariantCulture))?.Id,
            Is.EqualTo(pack));

        static LettersScheduleEvent InMarch(int from, int to, string id) =>
            new() { StartYear = 2027, StartMonth = 3, StartDay = from, EndYear = 2027, EndMonth = 3,
                EndDay = to, WordPackId = id };
    }

    [TestCase("cat dog pig horse", "cat dog pig", TestName = "All fitting words come before one returns")]
    [TestCase("horse sheep", "horse sheep", TestName = "Where none fits, others do")]
    [TestCase("cat horse", "cat horse", TestName = "The only fitting word takes turns with another")]
    public void ChoiceOfWords(string pack, string firstOnes)
    {
        var expected = firstOnes.Split(' ');
        for (var seed = 0; seed < 100; seed++)
        {
            var picker = new WordPicker([.. pack.Split(' ').Select(word => new LetterWordData { Word = word })], new(seed));
            string[] words = [.. Enumerable.Range(0, 12).Select(_ => picker.PickRandomWord(new(3, 3))!.Word)];
            // The order is free, but the first picks must be exactly the expected words. For cat,
            // dog, pig and horse with lengths 3 to 3, horse may not appear among the first three.
            Assert.That(words[..expected.Length], Is.EquivalentTo(expected));
            // Pairs each pick with the one after it, so no word may come twice running, even where
            // the pack holds only one that fits.
            Assert.That(words.Zip(words[1..]).Where(pair => pair.First == pair.Second), Is.Empty);
        }
    }

    [TestCase("FLY", false)]
    [TestCase("VEX", false)]
    [TestCase("PIZZA", false)]
    [TestCase("224", true)]
    public void EveryMixEndsAndHoldsTheWord(string word, bool isMath)
    {
        var mixer = new TileMixer(isMath, new Chance(1));
        // A mix is unfit if it lacks ten tiles, holds a character of the wrong kind, or has a
        // letter less often than the word needs it. PIZZA, for example, needs two Z tiles.
        var unfit = Enumerable.Range(0, 10_000).Select(_ => mixer.ShuffleWord(word, 10)).Where(tiles =>
            tiles.Length != 10 || !tiles.All(isMath ? char.IsAsciiDigit : char.IsAsciiLetterUpper)
            || word.Any(letter => tiles.Count(letter) < word.Count(letter)));
        Assert.That(unfit, Is.Empty);
    }

    [Test]
    public void AFillerMakesNoWordWithItsNeighbour()
    {
        var mixer = new TileMixer(false, new Chance(1));
        // One filler joins the B, before or after it. The 2000 mixes must yield all six listed
        // results and no other, so a mix such as BE is ruled out.
        var mixes = Enumerable.Range(0, 2000).Select(_ => mixer.ShuffleWord("B", 2)).Distinct();
        Assert.That(mixes, Is.EquivalentTo("BX BQ BZ QB VB JB".Split(' ')));
    }

    /// <summary>
    /// The counts agree with cells 70 units wide: 490 by 350 gives 7 × 5 = 35. In the next case 455
    /// / 70 is 6.5, and the half column left over adds no cell.
    /// </summary>
    [TestCase(490, 350, 35)]
    [TestCase(455, 70, 6)]
    public void CellsCoverAShape(float width, float height, int cells) =>
        Assert.That(new FillGrid(new(0, 0, width, height), _ => true).Cells, Has.Count.EqualTo(cells));

    [Test]
    public void NineOfTenCellsAreEnough()
    {
        var grid = new FillGrid(new(0, 0, 700, 70), _ => true);
        // This mark lies well below the shape, so it must not help. Of ten cells, 0.85 means 8.5,
        // so eight are too few and nine suffice; the mark at 550 has to tip the balance.
        grid.Mark(new(350, 200));
        for (var x = 0; x <= 500; x += 50)
            grid.Mark(new(x, 35));
        Assert.That(grid.CheckForCompletion(0.85f), Is.False);
        grid.Mark(new(550, 35));
        Assert.That(grid.CheckForCompletion(0.85f), Is.True);
    }

    [Test]
    public void AShapeTooThinForACellCanBeFinished()
    {
        // The shape test refuses every point and the strip is only 5 wide, yet one mark must
        // complete the grid even at a share of 1.
        var grid = new FillGrid(new Rect(0, 0, 5, 300), _ => false);
        grid.Mark(new Vector2(2, 100));
        Assert.That(grid.CheckForCompletion(1), Is.True);
    }
}
