/*
 * Hands on the bytes of a recorded sound as they are, after a trial reading that turns unreadable
 * data into an error of the source.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Takes over sounds that were recorded elsewhere.</summary>
public sealed class RecordingBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".opus"];
    public bool KeepsResults => false;

    public IEnumerable<AssetFile> Build(Source source)
    {
        var asset = source.Asset(Sound.Kind, source.Bytes);
        try
        {
            // Only whether this throws matters; the result is dropped.
            Sound.Read(asset);
        }
        catch (InvalidDataException exception)
        {
            throw source.Wrong(exception.Message);
        }

        return [asset];
    }
}
