/*
 * Plays the Disco scene in a headless app, with the test content folder mounted, and checks that
 * the music, the dancer's animation track and its Shake events agree after 4.6 seconds.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

public sealed class DiscoTests
{
    [Test]
    public void TheDanceKeepsTheTimeOfTheMusic()
    {
        using var app = new HeadlessApp(contentFolder: GameFolders.Content,
            assemblies: [typeof(Launch).Assembly, typeof(DiscoBeat).Assembly]);
        Assets.Current.MountFolder(GameFolders.FindBuilt("test-content")!);
        SceneTree.Current.Load("Disco");
        var star = SceneTree.Current.FindNode("Star")!.Get<Skeleton>();
        var shakes = 0;
        // The listener has to be added before time advances, or shakes at the start would be
        // missed.
        star.Happened.Add(name => shakes += name == "Shake" ? 1 : 0);
        app.Advance(4.6f);

        var music = SceneTree.Current.Find<SoundSource>()!;
        // 4.6 seconds have passed and 4.1 are heard, so the beat of delay is about 0.5 seconds.
        Assert.That(music.Seconds, Is.EqualTo(4.1).Within(0.05), "it began one beat late, to be on time");
        Assert.That(star.Current()!.TrackTime, Is.EqualTo(music.Seconds).Within(0.04));
        Assert.That(shakes, Is.EqualTo(4));
    }
}
