using Pelmora.Engine.Files;

namespace Pelmora.Drawing.Photos;

/// <summary>
/// Keeps the photos that are taken in the game. Each kind has a folder with the pictures and a list of them. A picture is
/// read when somebody wants to look at it, and then stays in memory until it is unloaded.
/// </summary>
public sealed class MediaOrganizer : ManagerBase
{
    private readonly Dictionary<MediaType, MediaData> _mediaData = [];
    private readonly Dictionary<string, MediaItem> _loadedMedia = [];

    public IReadOnlyList<MediaTypeSetting> MediaSettings { get; set; } = [];

    public static long DateTimeToLong(DateTime date) => date.Ticks;
    public static DateTime LongToDateTime(long ticks) => new(ticks, DateTimeKind.Utc);

    public override IEnumerator<Step> RunInitialization()
    {
        LoadMediaData();
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => RunInitialization();

    /// <summary>
    /// Keeps a photo; false when it cannot be written, and only stays in memory for now. One of the same id takes the place of
    /// the one before.
    /// </summary>
    /// <param name="quality">0 to 100, for photos without transparency</param>
    /// <param name="id">empty for a new one</param>
    public bool SaveMedia(MediaType type, Texture image, bool keepsTransparency, int quality,
        string id = "", string typeData = "")
    {
        if (GetMediaSettings(type) is not { } setting)
            return false;
        var list = GetMediaData(type) ?? (_mediaData[type] = new());
        var photo = list.Media.Find(photo => photo.Id == id && id.Length > 0);
        var isNew = photo == null;
        if (photo == null)
        {
            id = id.Length > 0 ? id : Guid.NewGuid().ToString();
            photo = new() { Id = id, MediaType = (int)type, MediaFile = $"{id}.{(keepsTransparency ? "png" : "jpg")}" };
        }

        var path = PathOf(type, photo);
        var isWritten = SaveMediaToDevice(path, keepsTransparency ? image.EncodePng() : image.EncodeJpeg(quality));
        if (!isWritten && !SafeFile.Holds(path))
            return false;

        (photo.Date, photo.TypeData) = (DateTimeToLong(Clock.UtcNow), typeData);
        // Whoever looks next wants the new picture.
        UnloadMedia(photo.Id);
        if (isNew)
            list.Media.Add(photo);
        // Where the clock was put back, the newest may have the oldest date.
        if (isNew && list.Media.Count > setting.MaxSaved)
            RemoveMedia(type, list, list.Media.SkipLast(1).MinBy(one => one.Date) ?? photo);
        SaveMediaData();
        return isWritten;
    }

    /// <summary>Gives photos of one kind, by their dates.</summary>
    /// <param name="limit">the most that are wanted; 0 for all</param>
    /// <param name="earliest">the least date there is sets no limit, nor does the greatest for the latest</param>
    /// <param name="inPlaceOfDamaged">shown for a photo that cannot be read; without it, such a photo is left out</param>
    public IEnumerator<Step> LoadMedia(
        MediaType type, bool oldestFirst, int limit, DateTime earliest, DateTime latest, Action<MediaItem[]>? onComplete,
        Picture? inPlaceOfDamaged = null)
    {
        if (GetMediaData(type) is not { } list)
        {
            Log.Error($"Can't load {type} media! Data file for {type} media not loaded!");
            yield break;
        }

        var wanted = list.Media.Where(photo => (earliest == DateTime.MinValue || photo.Date >= DateTimeToLong(earliest))
            && (latest == DateTime.MinValue || photo.Date <= DateTimeToLong(latest)));
        wanted = oldestFirst ? wanted.OrderBy(photo => photo.Date) : wanted.OrderByDescending(photo => photo.Date);
        if (limit > 0)
            wanted = wanted.Take(limit);
        MediaItem[] photos =
            [.. wanted.AsParallel().AsOrdered().Select(photo => Load(type, photo, inPlaceOfDamaged)).OfType<MediaItem>()];
        foreach (var photo in photos.Where(photo => photo.Media != inPlaceOfDamaged))
            _loadedMedia[photo.Id] = photo;
        onComplete?.Invoke(photos);
    }

    /// <summary>One photo; none when it was thrown away or cannot be read.</summary>
    public MediaItem? LoadMedia(MediaType type, string id)
    {
        var photo = GetMediaData(type)?.Media.Find(photo => photo.Id == id) is { } listed
            ? Load(type, listed, inPlaceOfDamaged: null)
            : null;
        return photo == null ? null : _loadedMedia[id] = photo;
    }

    public void UnloadMedia(MediaType type)
    {
        foreach (var item in _loadedMedia.Values.Where(item => item.MediaType == type).ToArray())
            UnloadMedia(item.Id);
        Assets.Current.UnloadUnused();
    }

    public void UnloadMedia(string id) => _loadedMedia.Remove(id);

    public void UnloadAll()
    {
        _loadedMedia.Clear();
        Assets.Current.UnloadUnused();
    }

    /// <summary>False when there is no such photo.</summary>
    public bool DeleteMedia(MediaType type, string id)
    {
        if (GetMediaData(type) is not { } list || list.Media.Find(photo => photo.Id == id) is not { } photo)
            return false;
        RemoveMedia(type, list, photo);
        SaveMediaData();
        return true;
    }

    public void DeleteAllMedia(MediaType type)
    {
        foreach (var photo in GetMediaData(type)?.Media.ToArray() ?? [])
            DeleteMedia(type, photo.Id);
    }

    public bool IsMediaTypeEmpty(MediaType type) => GetMediaData(type) is not { Media.Count: > 0 };
    public bool DoesFileExist(MediaType type, string id) => GetMediaData(type)?.Media.Exists(photo => photo.Id == id) == true;

    private MediaData? GetMediaData(MediaType type) => _mediaData.GetValueOrDefault(type);

    private MediaTypeSetting? GetMediaSettings(MediaType type)
    {
        var setting = MediaSettings.FirstOrDefault(setting => setting.Type == type);
        if (setting == null)
            Log.Error($"No {type} media settings defined on {this}!");
        return setting;
    }

    private string GetMediaPath(MediaType type) => GetMediaSettings(type) is { } setting ? Data.PDP_PATH + setting.Folder : "";
    private string PathOf(MediaType type, MediaDefinition photo) => SafeFile.PathOf(GetMediaPath(type), photo.MediaFile);

    private void LoadMediaData()
    {
        _mediaData.Clear();
        var isAnyNew = false;
        foreach (var type in Enum.GetValues<MediaType>())
        {
            if (GetMediaSettings(type) is not { } setting)
                continue;
            var folder = Data.PDP_PATH + setting.Folder;
            var list = SafeFile.Exists(folder + setting.DataFilename)
                ? Data.LoadData<MediaData>(folder, setting.DataFilename)
                : null;
            isAnyNew |= list == null;
            list ??= new();
            // Names come from a file, and must not lead out of the folder.
            list.Media.RemoveAll(photo => Path.GetFileName(photo.MediaFile) != photo.MediaFile || !IsPicture(photo.MediaFile));
            // The last game may have ended between a photo and the list.
            var listed = list.Media.Select(photo => photo.MediaFile).ToHashSet();
            list.Media.AddRange(PicturesIn(folder, type).Where(picture => !listed.Contains(picture.MediaFile)));
            list.Media.Sort((one, other) => one.Date.CompareTo(other.Date));
            _mediaData[type] = list;
        }

        if (isAnyNew)
            SaveMediaData();
    }

    private static MediaDefinition[] PicturesIn(string folder, MediaType type) =>
    [
        .. SafeFile.FilesIn(folder).Where(IsPicture).Select(file => new MediaDefinition
        {
            Id = Path.GetFileNameWithoutExtension(file),
            MediaType = (int)type,
            MediaFile = Path.GetFileName(file),
            Date = DateTimeToLong(SafeFile.TimeOf(file)),
        }),
    ];

    private static bool IsPicture(string file) => Path.GetExtension(file).ToLowerInvariant() is ".jpg" or ".png";

    private void SaveMediaData()
    {
        foreach (var (type, list) in _mediaData)
        {
            if (GetMediaSettings(type) is { DataFilename.Length: > 0 } setting)
                Data.WriteData(list, Data.PDP_PATH + setting.Folder, setting.DataFilename);
        }
    }

    private static bool SaveMediaToDevice(string path, byte[] bytes) =>
        ColoringSerialization.TryToWrite(path, () => SafeFile.Write(path, bytes, holds: true));

    private void RemoveMedia(MediaType type, MediaData list, MediaDefinition photo)
    {
        UnloadMedia(photo.Id);
        SafeFile.Delete(PathOf(type, photo));
        list.Media.Remove(photo);
    }

    private MediaItem? Load(MediaType type, MediaDefinition photo, Picture? inPlaceOfDamaged)
    {
        if (_loadedMedia.TryGetValue(photo.Id, out var loaded))
            return loaded;
        var path = PathOf(type, photo);
        if (!SafeFile.Exists(path))
            return null;
        return (LoadMediaFromFile(path) ?? inPlaceOfDamaged) is { } picture ? new(photo.Id, type, photo.Date, picture) : null;
    }

    /// <summary>
    /// Unpacking it tells whether it is whole. That is done again when somebody sees it, and no large photo stays in memory.
    /// </summary>
    private static Picture? LoadMediaFromFile(string path) => SafeFile.Peek(path, bytes => Texture.Decode(bytes) == null
        ? throw new InvalidDataException("it is no whole picture")
        : Picture.Of(Texture.Read(new("picture", Path.GetFileName(path), path, bytes))));
}
