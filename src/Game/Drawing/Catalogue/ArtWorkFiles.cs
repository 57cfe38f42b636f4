using Pelmora.Engine.Files;

namespace Pelmora.Drawing.Catalogue;

/// <summary>
/// Finds saved drawings and reads their pictures. One that is in use and has not changed on the disk is not read twice.
/// </summary>
internal sealed class ArtWorkFiles
{
    /// <summary>Without a picture, the file is damaged.</summary>
    private readonly Dictionary<string, (DateTime Written, WeakReference<Picture>? Picture)> _read = [];

    /// <summary>
    /// None, and a line in the log, when one of the two files is missing: always so for a thumbnail that is listed among
    /// pictures.
    /// </summary>
    public static ArtWorkFileInfo? Describe(string id, string? artPath, string? thumbPath, ArtType type)
    {
        if (!SafeFile.Exists(artPath))
            Log.Warning($"Unable to create ArtWorkSaveFile. Art file: '{artPath}' does not exist.");
        else if (!SafeFile.Exists(thumbPath))
            Log.Warning($"Unable to create ArtWorkSaveFile. Thumbnail: '{thumbPath}' does not exist.",
                ColoringSerialization.IsThumbnailName(id));
        else
            return new(id, SafeFile.TimeOf(artPath).Ticks, thumbPath, type);
        return null;
    }

    /// <summary>None when there is no such picture.</summary>
    public Picture? Picture(string path)
    {
        if (!SafeFile.Exists(path))
            return null;
        var written = SafeFile.TimeOf(path);
        Picture? picture = null;
        if (_read.TryGetValue(path, out var known) && known.Written == written
            && known.Picture?.TryGetTarget(out picture) != false)
            return picture;

        // One that another program holds may open the next time.
        var isOpen = false;
        picture = SafeFile.Peek(path, bytes =>
        {
            isOpen = true;
            return Engine.Drawing.Picture.Of(Texture.Read(new("picture", Path.GetFileName(path), path, bytes)));
        });
        if (isOpen)
            _read[path] = (written, picture == null ? null : new(picture));
        return picture;
    }
}
