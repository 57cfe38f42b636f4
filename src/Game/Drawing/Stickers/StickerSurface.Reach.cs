namespace Pelmora.Drawing.Stickers;

// Where a finger reaches the buttons around the sticker in hand.
public sealed partial class StickerSurface
{
    /// <summary>Between the page and the tools around it.</summary>
    private const float AirAroundPage = 40;

    /// <summary>Around each tool that reaches over the page, in reference pixels of the screen.</summary>
    private const float AirAroundCover = 20;

    /// <summary>A tool that only breathes moves less than this, in such pixels, and the buttons beside it stand still.</summary>
    private const float LargestBreath = 35;

    private readonly List<Rect> _found = [];
    private IReadOnlyList<Rect> _covers = [];

    private FreeSpace FindFreeSpace(Sticker sticker)
    {
        // What the columns and rows of tools around the page leave of it, and of the table beside it.
        var margins = Vector4.Max(Manager.PageMargins - new Vector4(AirAroundPage), Vector4.Zero);
        var free = Rect.Between(PointOn(StickersContainer, new(margins.X, margins.Y)),
            PointOn(StickersContainer, App.Current.Get<Screen>().Size - new Vector2(margins.Z, margins.W)));
        _found.Clear();
        App.Current.Get<Canvases>().AddCovered(sticker.StickerControls.Get<Canvas>(), _found);
        for (var i = 0; i < _found.Count; i++)
        {
            var (air, cover) = (new Vector2(AirAroundCover), _found[i]);
            _found[i] = Rect.Between(PointOn(StickersContainer, cover.Min - air), PointOn(StickersContainer, cover.Max + air));
            // Behind a question that fills the screen nothing is in reach, wherever it goes.
            if (_found[i].Encloses(free))
            {
                _found.Clear();
                break;
            }
        }

        if (!AreAlike(_found, _covers, LargestBreath * Manager.MainCamera.Size * 2 / Screen.Height))
            _covers = [.. _found];
        return new(free, _covers);
    }

    private static bool AreAlike(List<Rect> some, IReadOnlyList<Rect> others, float distance)
    {
        var areAlike = some.Count == others.Count;
        for (var i = 0; i < some.Count && areAlike; i++)
        {
            areAlike = Vector2.Distance(some[i].Min, others[i].Min) < distance
                && Vector2.Distance(some[i].Max, others[i].Max) < distance;
        }

        return areAlike;
    }
}
