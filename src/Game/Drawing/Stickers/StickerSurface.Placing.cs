namespace Pelmora.Drawing.Stickers;

// Where a tapped sticker comes to lie.
public sealed partial class StickerSurface
{
    /// <summary>Where a tapped sticker goes, in shares of the screen. The drawer covers what is below.</summary>
    private static readonly Vector2 PlaceOfTapped = new(0.5f, 0.75f);

    /// <summary>From the middle of one to the next, in widths: the handles of each find room between its neighbours.</summary>
    private const float DistanceOfTapped = 1.2f;

    /// <summary>Between the page and the tools around it.</summary>
    private const float AirAroundPage = 40;

    /// <summary>Of a page that is looked at for room.</summary>
    private const int InkWidth = 400;
    private const int InkHeight = 300;

    /// <summary>How closely a drawing is searched for room.</summary>
    private const float SearchStep = 25;

    /// <summary>What the columns and rows of tools around the page leave of it, and of the table beside it.</summary>
    private Rect FreePart
    {
        get
        {
            var screen = App.Current.Get<Screen>().Size;
            var margins = Vector4.Max(Manager.PageMargins - new Vector4(AirAroundPage), Vector4.Zero);
            return Rect.Between(PointOn(StickersContainer, new(margins.X, margins.Y)),
                PointOn(StickersContainer, screen - new Vector2(margins.Z, margins.W)));
        }
    }

    /// <summary>
    /// Where a tapped sticker comes to on the screen: on a colouring page or a photo where it hides little, else beside one that
    /// it would hide, or in a row below.
    /// </summary>
    public Vector2 FindPlaceOfTapped()
    {
        var screen = App.Current.Get<Screen>().Size;
        var usual = screen * PlaceOfTapped;
        if (FindInk() is { } ink && FindPlaceBesideDrawing(ink, PointOn(StickersContainer, usual)) is { } found)
            return Manager.MainCamera.WorldToScreen(StickersContainer.ToWorld(new(found, 0))).AsVector2();
        var unitsPerPixel = Manager.MainCamera.Size * 2 / screen.Y;
        var reach = (MathF.Min(Manager.Size.X, screen.X * unitsPerPixel) - StickerStartSize) / 2;
        var bottom = MathF.Max(-Manager.Size.Y / 2, PointOn(StickersContainer, default).Y);
        var depth = MathF.Max(PointOn(StickersContainer, usual).Y - bottom - StickerStartSize / 2, 0);
        // Once the page is full, they come between four others each, and then lie closer together.
        for (var (distance, shift) = (StickerStartSize * DistanceOfTapped, 0f); distance > 1;
            (distance, shift) = shift == 0 ? (distance, distance / 2) : (distance / 2, 0))
        {
            for (var below = shift; below <= depth; below += distance)
            {
                // To the right, as far to the left, and then further out.
                for (var aside = shift; aside <= reach; aside = aside > 0 ? -aside : distance - aside)
                {
                    var place = usual + new Vector2(aside, -below) / unitsPerPixel;
                    if (IsFree(PointOn(StickersContainer, place), distance))
                        return place;
                }
            }
        }

        return usual;
    }

    /// <summary>Of a photo, only a part may be left, so the page is looked at as it is now.</summary>
    private InkMap? FindInk() => Manager.Lines?.Ink ?? (PageImage?.Picture == null ? null
        : new(ImageCapturer.CaptureImage(Manager.CaptureCamera!, InkWidth, InkHeight), Manager.Size, isOnPaper: true));

    /// <param name="usual">the nearer of two places that are as good is taken</param>
    private Vector2? FindPlaceBesideDrawing(InkMap ink, Vector2 usual)
    {
        var place = (Vector2?)null;
        // They lie beside each other until the page is full.
        for (var distance = 1.02f; place == null && distance > 0.01f; distance *= 0.9f)
            place = FindPlaceBesideDrawing(ink, usual, distance);
        return place;
    }

    private Vector2? FindPlaceBesideDrawing(InkMap ink, Vector2 usual, float leastDistance)
    {
        var (size, free) = (new Vector2(StickerStartSize), FreePart);
        var first = Vector2.Max(free.Min, Manager.Size / -2) + size / 2;
        var last = Vector2.Min(free.Max, Manager.Size / 2) - size / 2;
        var (best, leastLoss) = ((Vector2?)null, float.MaxValue);
        for (var y = first.Y; y <= last.Y; y += SearchStep)
        {
            for (var x = first.X; x <= last.X; x += SearchStep)
            {
                var place = new Vector2(x, y);
                var distance = DistanceToNearest(place);
                if (distance < leastDistance)
                    continue;
                // What a page is about stands in its middle, and a little less room for handles is better than a hidden face.
                var centrality = MathF.Max(1 - (place / Manager.Size).Length() * 2.5f, 0);
                var crowding = MathF.Max(DistanceOfTapped - distance, 0) * 3;
                var detour = Vector2.Distance(place, usual) / 8000;
                var loss = ink.Under(Rect.Around(place, size)) + centrality + crowding + detour;
                if (loss < leastLoss)
                    (best, leastLoss) = (place, loss);
            }
        }

        return best;
    }

    /// <summary>In widths of stickers, so that a large one keeps others farther away.</summary>
    private float DistanceToNearest(Vector2 place)
    {
        var nearest = float.MaxValue;
        foreach (var sticker in _stickers)
        {
            // What fills a photo page is seen in its ink, with all the room that it leaves.
            if (Manager.Lines?.Ink == null && sticker.Node.Box!.Size.Y > Manager.Size.Y / 2)
                continue;
            var width = (sticker.Node.Box!.Size.Y + StickerStartSize) / 2;
            nearest = MathF.Min(nearest, Vector2.Distance(sticker.Node.Box.Place, place) / width);
        }

        return nearest;
    }

    private bool IsFree(Vector2 place, float distance) => Rect.Around(Vector2.Zero, Manager.Size).Contains(place)
        && !_stickers.Exists(sticker => Vector2.Distance(sticker.Node.Box!.Place, place) < distance / 2);
}
