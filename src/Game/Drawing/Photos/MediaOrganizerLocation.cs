/*
 * Lets the player browse and delete saved photos, one kind at a time. A choice in the dropdown
 * sets _nextType, and LoadAllMedia then clears the old kind, makes the new one current and has
 * Show spawn a thumbnail for each loaded photo. Both ways of deleting go through Ask, and act only
 * on a yes.
 */
namespace Pelmora.Drawing.Photos;

/// <summary>Shows the photos of one kind, each with a way to throw it away.</summary>
public sealed class MediaOrganizerLocation : LocationController
{
    private readonly List<Node> _thumbnails = [];
    private MediaType _nextType = MediaType.PetSelfie;
    private MediaType _currentType = MediaType.PetSelfie;
    private FrameTask? _loading;

    public required Node MediaContent { get; set; }

    /// <summary>One photo: an image, and a button below it.</summary>
    public required Template MediaPrefab { get; set; }
    public required DropDown MediaTypeDropdown { get; set; }

    public override string Parent => "PetSelfie";

    public void OnChangeMediaType()
    {
        _nextType = (MediaType)MediaTypeDropdown.Chosen;
        LoadAllMedia();
    }

    public void DeleteAllMedia()
    {
        if (_thumbnails.Count == 0)
            return;
        // A local copy, so the answer deletes the kind that was asked about even if _currentType
        // has changed since.
        var type = _currentType;
        Ask("delete-photos", () =>
        {
            DestroyThumbnails();
            Managers.MediaOrganizer.DeleteAllMedia(type);
        });
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        // The chosen index is cast straight to MediaType, which holds only while its values run 0,
        // 1, 2 and so on.
        MediaTypeDropdown.Options = Enum.GetNames<MediaType>();
        MediaTypeDropdown.Chosen = (int)_nextType;
        yield break;
    }

    protected override void Exit(bool back)
    {
        UnloadAllMedia();
        Exited();
    }

    private static void Ask([NamesText] string question, Action delete) =>
        Managers.DialogManager.ShowAsync<ConfirmMessage_Ctrl>("ConfirmMessageDialog", "Dialog", dialog =>
            dialog.SetUp(GetText(question), GetText("photos-gone"), isYes =>
            {
                if (isYes)
                    delete();
            }));

    private static string GetText([NamesText] string key) => Managers.LocalizationManager.GetText(key);

    private void LoadAllMedia()
    {
        // Comes before the switch, as it unloads the kind that _currentType still names.
        UnloadAllMedia();
        _currentType = _nextType;
        // Newest first; 0 sets no limit, and MinValue leaves both ends of the dates open.
        _loading =
            Run(Managers.MediaOrganizer.LoadMedia(_currentType, false, 0, DateTime.MinValue, DateTime.MinValue,
                items => Array.ForEach(items, Show)));
    }

    private void Show(MediaItem item)
    {
        var thumbnail = MediaPrefab.Spawn(MediaContent);
        _thumbnails.Add(thumbnail);
        thumbnail.FindInChildren<Image>()?.Picture = item.Media;
        thumbnail.FindInChildren<Button>()?.Clicked.Add(() => Ask("delete-photo", () => Delete(item, thumbnail)));
    }

    private void Delete(MediaItem item, Node thumbnail)
    {
        Managers.MediaOrganizer.DeleteMedia(item.MediaType, item.Id);
        // Left in the list, it would be destroyed again by DestroyThumbnails.
        _thumbnails.Remove(thumbnail);
        thumbnail.Destroy();
    }

    private void UnloadAllMedia()
    {
        // Stopped first, so that a load under way adds no thumbnails after the old ones are
        // cleared.
        _loading?.Stop();
        DestroyThumbnails();
        Managers.MediaOrganizer.UnloadMedia(_currentType);
    }

    private void DestroyThumbnails()
    {
        _thumbnails.ForEach(thumbnail => thumbnail.Destroy());
        _thumbnails.Clear();
    }
}
