/*
 * Checks which season's animation the title picks for a date, taken at noon.
 */
using Pelmora.Startup;

namespace Pelmora.Tests.Startup;

public sealed class TitleTests
{
    [TestCase("2024-03-31", "easter")]
    [TestCase("2025-04-20", "easter")]
    [TestCase("2025-04-27", "regular", TestName = "A week after Easter all is as usual")]
    [TestCase("2025-04-05", "regular", TestName = "Two weeks before it too")]
    [TestCase("2038-04-25", "easter", TestName = "The latest day that Easter can fall on")]
    [TestCase("2008-03-23", "stPatricks", TestName = "Saint Patrick comes before an early Easter")]
    [TestCase("2026-02-14", "valentines")]
    [TestCase("2026-02-15", "regular")]
    [TestCase("2026-12-31", "christmas")]
    public void SeasonOfTheTitle(string date, string season) =>
        Assert.That(TitleSplashLocation.GetTitleAnimation(DateTime.Parse(date).AddHours(12)), Is.EqualTo(season));
}
