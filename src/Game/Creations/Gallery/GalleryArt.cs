using Pelmora.Engine.Texts;

namespace Pelmora.Creations.Gallery;

/// <summary>A frame with one of the child's pictures, or a plinth with a cast, and the day on which it was made.</summary>
public sealed class GalleryArt : Component
{
    /// <summary>Pictures of other heights are brought to this one.</summary>
    private const float PictureHeight = 480;
    private const int CastsInFront = 5;
    private const float CastBelowPicture = 3;
    private const float CastScale = 0.2f;

    private ArtWorkSaveInfo? _artData;
    private GallerySegment? _segment;
    private bool _awaitsPicture;

    /// <summary>Plinths have none.</summary>
    public Sprite? Frame { get; set; }
    public required Sprite Art { get; set; }

    /// <summary>Seen only while nothing hangs there.</summary>
    public Node? Place { get; set; }

    /// <summary>Where a cast stands.</summary>
    public Node? MoldPos { get; set; }

    /// <summary>The styles of the frame.</summary>
    public IReadOnlyList<Picture> Frames { get; set; } = [];
    public required SpaceText PlaqueLabel { get; set; }

    /// <summary>Hangs in the frame when the picture itself is damaged.</summary>
    public Picture? Placeholder { get; set; }

    public int FrameOptions => Frames.Count;

    /// <summary>Without a work of this number the place stays empty.</summary>
    public void SetData(GallerySegment segment, int index, int frameStyle)
    {
        _segment = segment;
        _artData = segment.Location.GetArtInfo(index, segment.MoldArtCount > 0 ? ArtType.MoldArt : ArtType.ColoringArt);
        Place?.IsSwitchedOn = _artData == null;
        switch (_artData)
        {
            case null:
                Node.IsSwitchedOn = false;
                return;
            case { Type: ArtType.NewArtButton }:
                segment.Location.ShowNewArtFrame(Art.Node, Art.Order);
                Node.IsSwitchedOn = false;
                return;
            case ArtWorkMoldSaveInfo { MoldData: var cast }:
                ShowCast(segment.Location.CreateMold(cast, Art.Order + CastsInFront, Node).Node);
                break;
            default:
                if (Frames.Count > 0)
                    Frame?.Picture = Frames[frameStyle % Frames.Count];
                _awaitsPicture = true;
                break;
        }

        PlaqueLabel.Content = WriteDate(new(_artData.LastUpdated, DateTimeKind.Utc));
    }

    /// <summary>Its wall comes into view. Hundreds of pictures hang there, and a child walks past some of them.</summary>
    public void ShowPicture()
    {
        if (!_awaitsPicture)
            return;
        _awaitsPicture = false;
        Art.Picture = _artData?.Thumb ?? Placeholder;
        if (Art.Picture is { } picture)
            Art.Node.Parent?.LocalScale = new(PictureHeight / picture.Size.Y);
    }

    public void SelectArt()
    {
        if (_artData == null)
            return;
        Log.Message($"Select Art Work: {_artData.PageId}");
        _segment?.ViewArtWork(_artData.PageId, _artData.Type);
    }

    private static string WriteDate(DateTime date) =>
        Managers.LocalizationManager.PutsMonthFirst ? $"{date.Month:00}/{date.Day:00}" : $"{date.Day:00}/{date.Month:00}";

    private void ShowCast(Node cast)
    {
        cast.LocalScale = new(CastScale);
        cast.Position = MoldPos?.Position ?? Art.Node.Position - Vector3.UnitY * CastBelowPicture;
    }
}
