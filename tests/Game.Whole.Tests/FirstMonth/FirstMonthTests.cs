/*
 * Plays thirty days in a row, each with a new DailyChild over the folder that the day before left
 * behind. A Ledger is read each morning and evening and compared with the last evening's, which
 * tells a loss overnight from a loss in play. Every fifth day ends with a copy as of a killed game
 * instead of a proper close, and the next day goes on from that copy.
 */
namespace Pelmora.Tests.FirstMonth;

/// <summary>A child who plays every afternoon, from an empty data folder into the week of creativity.</summary>
public sealed class FirstMonthTests
{
    private const int Days = 30;
    private const int DaysUntilAKill = 5;
    private static readonly string[] AllKinds =
    [
        "pet", "ColoringArt", "FreeDrawArt", "PixelArt", "photo", "plant", "cast", "item", "sticker",
    ];
    private static readonly DateTime FirstAfternoon = new(2027, 1, 23, 16, 0, 0, DateTimeKind.Utc);

    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-month-").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, true);

    [Test]
    public void EachDayBringsSomethingNewAndNothingIsLost()
    {
        var kept = Ledger.Empty;
        for (var day = 0; day < Days; day++)
        {
            var killed = "";
            using (var child = new DailyChild(_folder, FirstAfternoon.AddDays(day), day))
            {
                Assert.That(Ledger.Read().Missing(kept), Is.Empty, $"lost overnight, before day {day + 1}");
                if (day == 0)
                {
                    FirstDay.Skip();
                    FirstDay.Hatch(1);
                }

                try
                {
                    child.Play();
                }
                finally
                {
                    TestContext.Out.WriteLine(
                        $"Day {day + 1}: {string.Join(", ", child.Diary)}. New: {string.Join(", ", child.News)}. Prizes: {string.Join(", ", child.Prizes)}");
                }

                var evening = Ledger.Read();
                Assert.That(evening.Missing(kept), Is.Empty, $"lost on day {day + 1}");
                Assert.That(child.News, Is.Not.Empty, $"nothing new on day {day + 1}");
                Assert.That(child.Prizes, Is.Not.Empty, $"nothing was earned on day {day + 1}");
                kept = evening;
                // Days count from 0, so 4, 9, 14 and so on to 29 end with a kill. The copy must be
                // taken here, while the game is still running.
                if (day % DaysUntilAKill == DaysUntilAKill - 1)
                    killed = child.CopyAsKilled();
                else
                    child.Close();
            }

            if (killed.Length == 0)
                continue;
            // Waits until the using block has disposed the game that worked in this folder. From
            // then on _folder names the copy, which is also what TearDown deletes.
            DeleteFolder();
            _folder = killed;
        }

        Assert.That(kept.Things.Select(thing => thing.Split(' ')[0]), Is.SupersetOf(AllKinds));
    }
}
