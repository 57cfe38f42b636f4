namespace Pelmora.Drawing.Stickers;

/// <summary>
/// The buttons around a sticker in hand. A screen that lets children handle stickers without a <see cref="StickerSurface"/>
/// under their fingers leads them through here.
/// </summary>
public sealed class StickerController : Component
{
    private const float FadeSeconds = 0.2f;
    private const float SmallestHandle = 70;

    private KivTween.Set? _fading;
    private StickerGrip _grip;
    private float _startStickerAngle;
    private bool _active;

    public Vector2 StartScale { get; set; }

    /// <summary>Has the place and size of the sticker.</summary>
    public Node? ScaleRect { get; set; }

    /// <summary>Turns while the sticker is turned, and then stands upright again.</summary>
    public Node? RotationRect { get; set; }
    public Sticker? CurrentSticker { get; set; }
    public List<Node> Handles { get; set; } = [];

    /// <summary>Get out of the way while the sticker is turned.</summary>
    public required Node BottomButtons { get; set; }

    public void DeleteSticker()
    {
        Signal.Send(SignalType.RemoveActiveSticker);
        CurrentSticker = null;
    }

    /// <summary>Takes hold of the sticker when a point, seen from its middle, lies on the ring around it.</summary>
    public bool IsPointInHandle(Vector2 point)
    {
        _active = CurrentSticker?.IsPointInHandle(point) == true;
        if (!_active)
            return false;
        StartManipulation();
        _grip = _grip with { Point = point, Size = CurrentSticker!.Node.UseBox().Size };
        ShowHideButtons(false);
        return true;
    }

    public void ShowHideButtons(bool isShown, bool isInstant = false, float seconds = FadeSeconds, float delay = 0)
    {
        _fading?.Kill();
        var graphics = BottomButtons.FindAll<Graphic>();
        var alpha = isShown ? 1 : 0;
        if (isInstant)
            graphics.ForEach(graphic => graphic.Color = graphic.Color with { A = alpha });
        else
            _fading = Tween.UIFadeTo(graphics, alpha, seconds, EaseType.EaseInOutQuad, delay: delay);
    }

    public void MoveController(Vector2 position)
    {
        foreach (var node in new[] { ScaleRect, CurrentSticker?.Node }.OfType<Node>())
            node.UseBox().Place = position;
    }

    /// <summary>Two fingers have taken hold of the sticker.</summary>
    public void StartManipulation()
    {
        _grip = new(default, ScaleRect?.UseBox().Size ?? default, RotationRect?.LocalAngles.Z ?? 0);
        _startStickerAngle = CurrentSticker?.StickerRot.LocalAngles.Z ?? 0;
    }

    /// <summary>Follows the finger that holds the ring.</summary>
    public void ManipulateController(Vector2 screen)
    {
        if (!_active || ScaleRect == null || Managers.Game.Surface?.StickerSurface is not { } surface)
            return;
        var point = surface.PointOn(ScaleRect, screen);
        Reshape(SetStickerScale(point), _grip.TurnTo(point));
    }

    /// <summary>Follows two fingers.</summary>
    public void ManipulateController(float zoom, float rotation)
    {
        var size = StickerGrip.Limit(_grip.Size * zoom);
        Reshape(size, rotation);
        Log.Message($"Zoom: {zoom} NewSize: {size}");
    }

    /// <summary>Lets go; the controls turn the short way back to where they stand upright.</summary>
    public void EndControllerManipulation()
    {
        _active = false;
        if (RotationRect is { } turned)
        {
            var beyond = turned.LocalAngles.Z % 90;
            var step = beyond < 45 ? -beyond : 90 - beyond;
            Tween.RotateTo(
                turned, turned.LocalAngles + new Vector3(0, 0, step), 0.12f, EaseType.EaseOutCubic,
                () => turned.LocalAngles = default, tag: "Anim");
        }

        ShowHideButtons(true, delay: 0.1f);
    }

    public void SetDefaultScale() => SetSize(StartScale);

    /// <summary>Gives the controls the size that a finger on the ring asks for, and tells it.</summary>
    public Vector2 SetStickerScale(Vector2 point)
    {
        var size = StickerGrip.Limit(_grip.SizeAt(point));
        ScaleRect?.UseBox().Size = size;
        return size;
    }

    /// <summary>Handles and buttons grow with the controls.</summary>
    public void SetHandleScale()
    {
        var handle = MathF.Max((ScaleRect?.UseBox().Size.X ?? 0) * 0.33f + 25, SmallestHandle);
        foreach (var node in Handles)
            node.UseBox().Size = new(handle);
        if (BottomButtons.Children.Count > 0)
            BottomButtons.Children[0].UseBox().Size = new(handle * 0.75f);
    }

    private void Reshape(Vector2 size, float degrees)
    {
        SetSize(size);
        RotationRect?.LocalAngles = new(0, 0, _grip.Degrees + degrees);
        CurrentSticker?.StickerRot.LocalAngles = new(0, 0, _startStickerAngle + _grip.Degrees + degrees);
    }

    private void SetSize(Vector2 size)
    {
        ScaleRect?.UseBox().Size = size;
        CurrentSticker?.SetScale(size.Y);
        SetHandleScale();
    }
}
