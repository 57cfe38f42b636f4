using Pelmora.Engine.Files;

namespace Pelmora.Drawing.Catalogue;

/// <summary>
/// Reads the pictures of saved drawings. There may be hundreds, and all are listed again and again, so one that is in use and
/// has not changed on the disk is not read twice.
/// </summary>
internal sealed class ArtWorkFiles
{
    private readonly Dictionary<string, (DateTime Written, WeakReference<Picture> Picture)> _read = [];

    /// <summary>None, and a line in the log, when one of the two files is missing: always so for a thumbnail that is listed among pictures.</summary>
    public static ArtWorkSaveInfo? Describe(string id, string? artPath, string? thumbPath, ArtType type)
    {
        if (!SafeFile.Exists(artPath))
            Log.Warning($"Unable to create ArtWorkSaveFile. Art file: '{artPath}' does not exist.");
        else if (!SafeFile.Exists(thumbPath))
            Log.Warning($"Unable to create ArtWorkSaveFile. Thumbnail: '{thumbPath}' does not exist.", ColoringSerialization.IsThumbnailName(id));
        else
            return new(id, SafeFile.TimeOf(artPath).Ticks, App.Current.Get<ArtWorkFiles>().Picture(thumbPath), type);
        return null;
    }

    /// <summary>None when there is no such picture.</summary>
    public Picture? Picture(string path)
    {
        if (!SafeFile.Exists(path))
            return null;
        var written = SafeFile.TimeOf(path);
        if (_read.TryGetValue(path, out var known) && known.Written == written && known.Picture.TryGetTarget(out var picture))
            return picture;

        picture = SafeFile.Peek(path, bytes => Engine.Drawing.Picture.Of(Texture.Read(new("picture", Path.GetFileName(path), path, bytes))));
        if (picture != null)
            _read[path] = (written, new(picture));
        return picture;
    }
}
