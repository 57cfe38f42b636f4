using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Takes pictures off the card that have not been shown for a while, when it gets full. They come back from their files when
/// they are shown again.
/// </summary>
internal sealed class CardRoom
{
    /// <summary>Without a card, its pictures lie in the program's own memory.</summary>
    private const long SoftwareBytes = 18_000_000;
    private const long CardBytes = 400_000_000;
    private const int LongUnseenPictures = 120;
    private const int JustUnseenPictures = 12;
    private const float CalmSeconds = 2.5f;

    /// <summary>One large picture takes a good part of a frame's time, and a second one would be seen as a halt.</summary>
    private const long BytesAtATime = 2_000_000;

    private readonly List<Texture> _pictures = [];

    /// <summary>When the last picture came or left. None once the memory of all that left was given back to the system.</summary>
    private double? _stirredAt;
    private bool _isShared;
    private bool _isPutOff;
    private long _share = long.MaxValue;

    /// <summary>All pictures that are new in view come with this drawing, however many.</summary>
    public bool TakesAll => _share > BytesAtATime;

    private static double Seconds => App.Current.Clock.UnscaledSeconds;

    public void Add(Texture picture)
    {
        _pictures.Add(picture);
        PutOffTidying();
    }

    /// <summary>The next drawing brings no more than a share of the pictures that are new in view.</summary>
    public void Share()
    {
        _isShared = true;
        PutOffTidying();
    }

    public void TakeAll() => _isShared = false;

    /// <summary>
    /// The next drawing has enough to do: of a large picture that is new in view, it brings only the small copies.
    /// </summary>
    public void PutOff() => _isPutOff = true;

    /// <summary>Whether a picture still comes with this drawing. The first always does, however large.</summary>
    public bool HasShareFor(long bytes)
    {
        if (bytes > _share && _share < BytesAtATime)
            return false;
        _share -= bytes;
        return true;
    }

    public void MakeRoom(long now, bool isSoftware)
    {
        _share = !_isShared ? long.MaxValue : _isPutOff ? 0 : BytesAtATime;
        (_isShared, _isPutOff) = (false, false);
        var bytes = isSoftware ? SoftwareBytes : CardBytes;
        TakeOff(now - LongUnseenPictures, bytes * 2 / 3);
        // A flick through a shelf shows dozens of pictures in a second.
        TakeOff(now - JustUnseenPictures, bytes);
        // Giving memory back takes long enough to be seen, so it waits until pictures have stopped coming and going.
        if (!isSoftware || _stirredAt is not { } stirredAt || Seconds < stirredAt + CalmSeconds)
            return;
        _stirredAt = null;
        Assets.ShrinkHeap();
    }

    /// <summary>Takes pictures off the card, those that were shown longest ago first.</summary>
    public void TakeOff(long shownBefore, long downToBytes)
    {
        var bytes = 0L;
        foreach (var picture in _pictures)
            bytes += picture.BytesOnCard;
        while (bytes > downToBytes)
        {
            var oldest = _pictures[0];
            foreach (var picture in _pictures)
                oldest = picture.ShownAt < oldest.ShownAt ? picture : oldest;
            if (oldest.ShownAt >= shownBefore)
                return;
            _pictures.Remove(oldest);
            bytes -= oldest.BytesOnCard;
            oldest.LeaveCard();
            _stirredAt = Seconds;
        }
    }

    private void PutOffTidying()
    {
        if (_stirredAt != null)
            _stirredAt = Seconds;
    }
}
