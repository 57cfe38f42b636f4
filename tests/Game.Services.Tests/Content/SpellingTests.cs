/*
 * Checks that UKSpelling.ApplyToJson, on a device set to en_gb, respells values in their own case
 * but leaves the key, hyphenated or joined names and web addresses as they are.
 */
namespace Pelmora.Tests.Content;

public sealed class SpellingTests
{
    [TestCase("Pick a color", "Pick a colour")]
    [TestCase("COLORS!", "COLOURS!")]
    [TestCase("color-help", "color-help")]
    [TestCase("ColorWheel", "ColorWheel")]
    [TestCase("See https://example.org/color", "See https://example.org/color")]
    public void BritishReadersGetTheirSpellingAndNamesStay(string written, string read)
    {
        using var game = new HeadlessGame();
        game.Device.Language = "en_gb";
        game.Add<RemoteManager>();

        Assert.That(UKSpelling.ApplyToJson($$"""{"Color":"{{written}}"}"""), Is.EqualTo($$"""{"Color":"{{read}}"}"""));
    }
}
