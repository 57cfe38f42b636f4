/*
 * Spawns a sprite with three dated pictures at a given day and checks which picture it shows after
 * one step.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation.Themes;

public sealed class TimedObjectTests
{
    /// <summary>
    /// The time runs from 1 December to 1 January, so its end comes before its start within a year.
    /// The end day is already outside: 31 December still shows the star, 1 January does not.
    /// </summary>
    [TestCase("2025-12-15", "SignStar", TestName = "A time that goes over the new year has begun")]
    [TestCase("2025-12-31", "SignStar", TestName = "Its last day")]
    [TestCase("2026-01-01", "SignHouse", TestName = "The day on which it is over")]
    [TestCase("2026-01-02", "SignHouse")]
    [TestCase("2026-03-09", "SignHouse")]
    [TestCase("2026-03-10", "SignHeart", TestName = "The first of two that have come wins")]
    public void Shown(string day, string shown)
    {
        using var game = new HeadlessGame();
        game.App.Clock.SetUtc(DateTime.Parse(day + "T12:00"));
        new Node("Director").Add<ManagerDirector>();
        game.Add<TimeManager>();
        // SignHouse is what remains when no time fits. From 10 March the second and third times
        // overlap, and the one listed first must win.
        game.Write("Hill.xml", """
            <Node><Sprite picture="SignHouse" />
              <TimedSpriteSetter><TimedSprites>
                <TimedSprite startDay="1" startMonth="12" endDay="1" endMonth="1" sprite="SignStar" />
                <TimedSprite startDay="10" startMonth="3" endDay="20" endMonth="3" sprite="SignHeart" />
                <TimedSprite startDay="10" startMonth="3" endDay="1" endMonth="9" sprite="SignCheck" />
              </TimedSprites></TimedSpriteSetter>
            </Node>
            """);
        var sprite = game.Spawn("Hill").Get<Sprite>();
        game.Step();

        Assert.That(sprite.Picture, Is.SameAs(Assets.Current.Find<Picture>(shown)));
    }
}
