/*
 * Pairs a loaded picture with the id, kind and date of its list entry; the date is in ticks.
 */
namespace Pelmora.Drawing.Photos;

/// <summary>A photo that can be looked at.</summary>
public sealed class MediaItem : BaseData
{
    public MediaItem(string id, MediaType mediaType, long date, Picture media) =>
        (Id, MediaType, Date, Media) = (id, mediaType, date, media);

    public MediaType MediaType { get; }
    public long Date { get; }
    public Picture Media { get; }
}
