/*
 * Sees to it that things which sound by themselves stay silent when the player has switched sounds
 * off. One test searches the scene files for sources without an AudioSourceDisabler, the other
 * tries one out in a running game.
 */
using System.Xml.Linq;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Presentation;

public sealed class SilenceTests
{
    [Test]
    public void WhatSoundsByItselfAsksWhetherSoundsAreSwitchedOn()
    {
        var files =
            Directory.EnumerateFiles(Path.Combine(GameFolders.Content, "../../content"), "*.xml", SearchOption.AllDirectories);
        // A video player counts as loud in any case, a sound source only if it plays by itself or
        // if some attribute in the same file reads, for a node named Door, "#Door.Play". The
        // disabler must sit on the same node as the source.
        var loud =
            from file in files
            let scene = XElement.Load(file)
            let bound = scene.Descendants().Attributes().Select(attribute => attribute.Value).ToHashSet()
            from part in scene.Descendants()
            let play = $"#{(string?)part.Parent?.Attribute("name")}.Play"
            where part.Name == "VideoPlayer"
                || part.Name == "SoundSource" && ((string?)part.Attribute("autoPlay") == "true" || bound.Contains(play))
            where part.Parent!.Element("AudioSourceDisabler") == null
            select $"{Path.GetFileName(file)}: {part.Parent}";
        Assert.That(loud, Is.Empty);
    }

    [Test]
    public void ASourceThatIsSwitchedOnLaterStaysSilentToo()
    {
        using var game = new HeadlessGame();
        game.Write("Notes.xml", """
            <Node>
              <Node name="Late" active="false"><SoundSource sound="PetDance_Place" autoPlay="true" /><AudioSourceDisabler /></Node>
            </Node>
            """);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        Managers.SaveManager.DeviceSave.SoundDisabled = true;
        // The node starts switched off, so source and disabler wake only now, after the setting
        // has changed.
        game.Spawn("Notes").FindNode("Late")!.IsSwitchedOn = true;
        game.Advance(0.2f);
        Assert.That(game.Sounds, Does.Not.Contain("PetDance_Place"));
    }
}
