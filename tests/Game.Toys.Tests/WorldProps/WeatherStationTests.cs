/*
 * Checks in the cloud district that choosing a weather replaces the one before it, that cloud and
 * rain take the colour tapped last, and that the sound keeps going until the district is unloaded.
 */
using Pelmora.WorldProps.Weathers;

namespace Pelmora.Tests.WorldProps;

public sealed class WeatherStationTests
{
    [Test]
    public void OneWeatherRunsInTheChosenColourAndIsNotHeardInOtherDistricts()
    {
        string[] loops = ["Cloud_Snow_Loop", "Cloud_Thunder_Lightning", "Cloud_Sun_Rays", "Cloud_Rain", "Cloud_Rainbow"];
        // Names a loop once for each instance playing at that moment, so a loop started twice
        // shows up twice.
        IEnumerable<string> Heard() => loops.SelectMany(loop => Managers.SoundManager.GetAudioInstances(loop).Select(_ => loop));
        using var play = new Playtime(District.Clouds.Scene);
        var (game, station) = (play.Game, play.All<CloudWeatherController>().Single());
        play.LookAt(station.Node);

        game.Tap(station.Cloud.Node);
        Assert.That(game.Sounds, Has.Some.StartsWith("World_Cloud"));
        game.Tap("Colors/Pink");
        game.Advance(1);
        game.Tap("Colors/Green");
        foreach (var (i, button) in play.Named("Weathers").Children.Index())
        {
            // The second tap on the same button must neither switch the weather off nor start its
            // loop again.
            game.Tap(button);
            game.Tap(button);
            game.Advance(1);
            Assert.That(station.WeatherEffects.Where(weather => weather is SwitchedWeather { IsOn: true }),
                Is.EqualTo(new[] { station.WeatherEffects[i] }));
            // The buttons, the effects and the loops must stand in the same order, as one index
            // serves all three.
            Assert.That(Heard(), Is.EqualTo(new[] { loops[i] }));
        }

        var rain = play.All<WeatherRain>().Single();
        Assert.That(station.Cloud.MeshRender[0].Materials[0].GetColor("_Color").ToHex(),
            Is.EqualTo(station.Cloud.Base.Green.ToHex()));
        Assert.That(rain.Particle[0].Colors, Is.EqualTo(new[] { rain.Min.Green, rain.Max.Green }));
        game.Advance(10);
        Assert.That(Heard(), Is.Not.Empty, "it goes round");

        play.UnloadDistrict();
        Assert.That(Heard(), Is.Empty);
    }
}
