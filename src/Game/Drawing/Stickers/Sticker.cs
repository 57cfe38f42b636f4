namespace Pelmora.Drawing.Stickers;

/// <summary>
/// A sticker on the page. Its node has its place and size; a part of it turns, so that the handles stay upright.
/// </summary>
public sealed class Sticker : Component
{
    private const float HandleReach = 75;

    /// <summary>How far beyond the sticker a touch still means its ring, however large it is.</summary>
    private const float LongestReach = 180;

    /// <summary>Around a small sticker, the bin still leaves room for a finger.</summary>
    private const float SmallestRing = 300;
    private const float SmallestHandle = 80;

    /// <summary>Larger ones would draw more attention than the sticker.</summary>
    private const float LargestHandle = 115;
    private const float LargestByHandle = 800;
    private const float AirInFrame = 32;

    private FreeSpace _space = new(Rect.Around(Vector2.Zero, new(float.MaxValue)), []);
    private Vector2 _place;
    private Quaternion _turn;
    private float _zoom = 1;

    /// <summary>Turns with the sticker.</summary>
    public required Node StickerRot { get; set; }
    public required Image StickerImage { get; set; }

    /// <summary>Is to be seen while the sticker is in hand.</summary>
    public required Node StickerControls { get; set; }

    /// <summary>Shows the ring around the sticker.</summary>
    public required Image Ring { get; set; }

    /// <summary>Holds the handles together instead of the ring, where the page has no room for that.</summary>
    public required Image Frame { get; set; }

    /// <summary>Turns while a finger turns the sticker by its ring.</summary>
    public required Node HandleContainer { get; set; }

    /// <summary>
    /// What fingers aim at around the sticker, clockwise from the upper right; it grows with it. Last comes the bin, which lies
    /// over the first and does not turn.
    /// </summary>
    public List<Node> Handles { get; set; } = [];

    /// <summary>They say that the sticker can grow, and point away from it wherever their handles are.</summary>
    public IReadOnlyList<Node> Arrows { get; set; } = [];

    public StickerItem StickerItem { get; private set; } = null!;
    public string StickerGuid { get; private set; } = "";

    /// <summary>A finger on the ring makes no side longer. What came larger must not jump when it is held.</summary>
    public float LargestSide { get; private set; }

    private float Aspect => StickerItem.Sticker is { Size: { X: > 0, Y: > 0 } size } ? size.X / size.Y : 1;

    /// <summary>Half the diagonal: the circle in which a finger grabs the sticker itself.</summary>
    private float CoreRadius => Node.Box!.Size.Length() / 2;

    public void InitSticker(StickerItem item, string guid, float width)
    {
        (StickerItem, StickerGuid) = (item, guid);
        StickerImage.Picture = item.Sticker;
        SetScale(width / Aspect);
        LargestSide = MathF.Max(MathF.Max(width, width / Aspect), LargestByHandle);
    }

    /// <summary>Makes it so high; the width follows from the picture.</summary>
    public void SetScale(float height)
    {
        Node.UseBox().Size = new(height * Aspect, height);
        PlaceHandles();
    }

    /// <param name="space">Its handles stay in there, and of a very large one they lie over its picture.</param>
    /// <param name="zoom">How near the page is. The handles stay as large on the screen as they are.</param>
    public void FitHandles(FreeSpace space, float zoom)
    {
        if (_space == space && _place == Node.Box!.Place && _turn == StickerRot.LocalRotation && _zoom == zoom)
            return;
        (_space, _place, _turn, _zoom) = (space, Node.Box!.Place, StickerRot.LocalRotation, zoom);
        PlaceHandles();
    }

    // Points are in the sticker's own space.
    public bool IsPointInCore(Vector2 point) => point.Length() <= CoreRadius;
    public bool IsPointInHandle(Vector2 point) =>
        !IsPointInCore(point) && point.Length() <= CoreRadius + MathF.Min(CoreRadius, LongestReach) + HandleReach;

    private void PlaceHandles()
    {
        var ringSize = MathF.Max(CoreRadius * 2, SmallestRing / _zoom);
        var handleSize = Math.Clamp(ringSize * _zoom * 0.15f + 25, SmallestHandle, LargestHandle) / _zoom;
        // The bin is a little larger than the others.
        var room = handleSize * 1.25f;
        // One that the page has no room for would only show as lines through the picture.
        Ring.Enabled = ringSize <= MathF.Min(_space.Part.Width, _space.Part.Height) - room;
        var turn = Matrix4x4.CreateFromQuaternion(_turn);
        var size = new Bounds(default, new(Node.Box!.Size, 0)).Transformed(turn).Size.AsVector2();
        // It shares their space, or else little of it would be seen around a picture that fills the window.
        var frame = Rect.Around(_place, size + new Vector2(AirInFrame / _zoom)).Common(_space.Part);
        Frame.Enabled = !Ring.Enabled && MathF.Min(frame.Width, frame.Height) > handleSize * 2;
        (Frame.Node.UseBox().Place, Frame.Node.UseBox().Size) = (frame.Center - _place, frame.Size * _zoom);
        Frame.Node.LocalScale = new(1 / _zoom);
        HandleContainer.UseBox().Size = new(ringSize);

        var corner = (size - new Vector2(handleSize)) / 2;
        Span<Vector2> places =
            [_place + corner, _place + corner with { Y = -corner.Y }, _place - corner, _place + corner with { X = -corner.X }];
        if (Ring.Enabled)
            PlaceAlongRing(places, ringSize / 2 + handleSize * 0.4f, room);
        for (var i = 0; i < places.Length; i++)
            places[i] = _space.FindNearest(places[i], room, places[..i]);
        for (var i = 0; i < Handles.Count; i++)
        {
            var (handle, place) = (Handles[i].UseBox(), places[i % places.Length] - _place);
            handle.Size = new(handleSize);
            handle.Place = Handles[i].Parent == HandleContainer
                ? Vector2.Transform(place, Matrix3x2.CreateRotation(MathF.PI / 4))
                : place;
        }

        for (var i = 0; i < Arrows.Count; i++)
        {
            var place = Arrows[i].Parent!.Box!.Place;
            // Handles are seen from a ring that is turned by 45°, and so is the picture.
            Arrows[i].LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(place.Y, place.X)) - 90);
        }
    }

    /// <summary>Those that would leave their space slide along the ring, and all share what is free of it.</summary>
    private void PlaceAlongRing(Span<Vector2> places, float reach, float room)
    {
        Span<float> angles = [45, -45, -135, -225];
        for (var round = 0; round < 10; round++)
        {
            for (var i = 0; i < angles.Length; i++)
            {
                var before = i == 0 ? angles[^1] + 360 : angles[i - 1];
                var after = i == angles.Length - 1 ? angles[0] - 360 : angles[i + 1];
                (angles[i], places[i]) = SlideIntoSpace((before + after) / 2, reach, room);
            }
        }
    }

    private (float Degrees, Vector2 Place) SlideIntoSpace(float degrees, float reach, float room)
    {
        for (var aside = 0; ; aside = aside > 0 ? -aside : 1 - aside)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees + aside));
            var place = _place + new Vector2(cos, sin) * reach;
            // None is free around a sticker that is out of sight.
            if (_space.Has(place, room) || aside == 180)
                return (degrees + aside, place);
        }
    }
}
