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
        var loud =
            from file in files
            from part in XElement.Load(file).Descendants()
            where part.Name == "VideoPlayer" || part.Name == "SoundSource" && (string?)part.Attribute("autoPlay") == "true"
            where part.Parent!.Element("AudioSourceDisabler") == null
            select $"{Path.GetFileName(file)}: {part.Parent}";
        Assert.That(loud, Is.Empty);
    }
}
