using Pelmora.Engine.Platform;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Takes pictures off the card that have not been shown for a while, when it gets full. They come back from their files when
/// they are shown again.
/// </summary>
internal sealed class CardRoom
{
    /// <summary>Without a card, its pictures lie in the program's own memory.</summary>
    private const long SoftwareBytes = 36_000_000;
    private const long CardBytes = 400_000_000;
    private const int LongUnseenPictures = 120;
    private const int JustUnseenPictures = 8;

    private readonly List<Texture> _pictures = [];
    private long _bytes;

    public void Add(Texture picture)
    {
        _pictures.Add(picture);
        _bytes += BytesOf(picture);
    }

    public void MakeRoom(long now, bool isSoftware)
    {
        var bytes = isSoftware ? SoftwareBytes : CardBytes;
        TakeOff(now - LongUnseenPictures, bytes * 2 / 3);
        // A flick through a shelf shows dozens of pictures in a second.
        TakeOff(now - JustUnseenPictures, bytes);
        if (isSoftware && now % LongUnseenPictures == 0)
            SystemMemory.GiveBackUnused();
    }

    /// <summary>Those that were shown longest ago go first.</summary>
    public void TakeOff(long shownBefore, long downToBytes)
    {
        while (_bytes > downToBytes)
        {
            var oldest = _pictures[0];
            foreach (var picture in _pictures)
                oldest = picture.ShownAt < oldest.ShownAt ? picture : oldest;
            if (oldest.ShownAt >= shownBefore)
                return;
            _pictures.Remove(oldest);
            _bytes -= BytesOf(oldest);
            oldest.LeaveCard();
        }
    }

    /// <summary>With its smaller copies.</summary>
    private static long BytesOf(Texture picture) => picture.Width * (long)picture.Height * 16 / 3;
}
