using Pelmora.ContentBuilder.Animation;
using Pelmora.ContentBuilder.Coloring;
using Pelmora.ContentBuilder.Fonts;
using Pelmora.ContentBuilder.Models;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Portraits;
using Pelmora.ContentBuilder.ShapeToys;
using Pelmora.ContentBuilder.Sounds;
using Pelmora.ContentBuilder.Texts;
using Pelmora.ContentBuilder.Videos;
using Pelmora.ContentBuilder.Videos.Casting;

namespace Pelmora.ContentBuilder;

/// <summary>Everything that content can be made of.</summary>
public static class Builders
{
    public static IReadOnlyList<IBuilder> All { get; } =
    [
        new CopyBuilder(),
        new FontBuilder(),
        new PictureBuilder(),
        new BodyBuilder(),
        new PageBuilder(),
        new TracingBuilder(),
        new LibraryBuilder(),
        new ShapeBuilder(),
        new StampBuilder(),
        new MoldBuilder(),
        new LineArtBuilder(),
        new PatternBuilder(),
        new PixelBuilder(),
        new StickerBuilder(),
        new ShapeToyBuilder(),
        new ShapeTokenBuilder(),
        new ModelBuilder(),
        new PortraitBuilder(),
        new AnimationBuilder(),
        new SoundBuilder(),
        new MusicBuilder(),
        new SpeechBuilder(),
        new RecordingBuilder(),
        new SoundBundlesBuilder(),
        new StringTableBuilder(),
        new CastBuilder(),
        new FilmPartBuilder(),
        new FilmBuilder(),
    ];

    public static IBuilder For(Source source) => All.First(builder => builder.Endings.Contains(source.Ending));
}
