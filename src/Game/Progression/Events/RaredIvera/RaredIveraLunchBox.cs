namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>A lunch box with a page on its lid that the child has coloured.</summary>
public sealed class RaredIveraLunchBox : Component
{
    /// <summary>In the misc record: the page.</summary>
    private const string PageKey = "RaredIveraLunchBox2023";
    [NamesLocation] private const string Books = "BookBrowser";
    [NamesEntry<ColoringPagesData>(nameof(ColoringPagesData.Pages))] private const string FirstPage = "Foal_01";

    private string _pageID = "";

    /// <summary>Its second material has the page.</summary>
    public required Drawable TextureRenderer { get; set; }

    /// <summary>The task: to colour any page.</summary>
    public void UpdateVisuals()
    {
        if (Managers.LocationManager.GetCurrentLocation<RaredIveraLocation>() is not { } hub)
            return;
        // The books hand this on to the drawing table.
        var fromBooks = Managers.LocationManager.GetLocationStateSave(Books);
        fromBooks.Set(DestinationKey.MiscSaveTo, PageKey);
        fromBooks.Set(DestinationKey.BackOverride, hub.Name);
        if (_pageID.Length == 0)
            _pageID = FirstPage;
        hub.GoAndPlay(new(ActivityLauncherType.ColoringBooks)
        {
            ContentID = _pageID,
            DestinationData = { [DestinationKey.BackOverride] = hub.Name, [DestinationKey.SelectedPageOverride] = _pageID },
        });
    }

    public void ApplyTexture(Texture texture) => Keepsake.Paint(TextureRenderer.OwnMaterials()[1], texture, Color.White);

    protected override void OnCreated()
    {
        if (!Keepsake.IsGameUp)
            return;
        _pageID = Keepsake.Read(PageKey);
        if (_pageID.Length > 0 && Managers.ArtOrganizer.GetPage(_pageID)?.SaveThumb is { } thumbnail)
            ApplyTexture(thumbnail.Texture);
    }
}
