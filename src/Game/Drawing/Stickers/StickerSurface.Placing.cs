namespace Pelmora.Drawing.Stickers;

// Where a tapped sticker comes to lie.
public sealed partial class StickerSurface
{
    /// <summary>Where a tapped sticker goes, in shares of the screen. The drawer covers what is below.</summary>
    private static readonly Vector2 PlaceOfTapped = new(0.5f, 0.75f);

    /// <summary>From the middle of one to the next, in widths: the handles of each find room between its neighbours.</summary>
    private const float DistanceOfTapped = 1.2f;

    /// <summary>Where a tapped sticker comes to on the screen: beside one that it would hide, or in a row below.</summary>
    public Vector2 FindPlaceOfTapped()
    {
        var screen = App.Current.Get<Screen>().Size;
        var usual = screen * PlaceOfTapped;
        var unitsPerPixel = Manager.MainCamera.Size * 2 / screen.Y;
        var reach = (MathF.Min(Manager.Size.X, screen.X * unitsPerPixel) - StickerStartSize) / 2;
        var bottom = MathF.Max(-Manager.Size.Y / 2, PointOn(StickersContainer, default).Y);
        var depth = MathF.Max(PointOn(StickersContainer, usual).Y - bottom - StickerStartSize / 2, 0);
        // Once the page is full, they lie closer together.
        for (var distance = StickerStartSize * DistanceOfTapped; distance > 1; distance /= 2)
        {
            for (var below = 0f; below <= depth; below += distance)
            {
                // To the right, as far to the left, and then further out.
                for (var aside = 0f; aside <= reach; aside = aside > 0 ? -aside : distance - aside)
                {
                    var place = usual + new Vector2(aside, -below) / unitsPerPixel;
                    if (IsFree(PointOn(StickersContainer, place), distance))
                        return place;
                }
            }
        }

        return usual;
    }

    private bool IsFree(Vector2 place, float distance) => Rect.Around(Vector2.Zero, Manager.Size).Contains(place)
        && !_stickers.Exists(sticker => Vector2.Distance(sticker.Node.Box!.Place, place) < distance / 2);
}
