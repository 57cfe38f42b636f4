namespace Pelmora.Drawing.Stickers;

/// <summary>The buttons around a sticker in hand.</summary>
public sealed class StickerController : Component
{
    private KivTween.Set? _fading;

    /// <summary>Get out of the way while the sticker is turned.</summary>
    public Node? BottomButtons { get; set; }

    public void DeleteSticker() => Signal.Send(SignalType.RemoveActiveSticker);

    public void ShowHideButtons(bool isShown, float delay = 0)
    {
        _fading?.Kill();
        _fading = KivTween.UIFadeTo(
            BottomButtons?.FindAll<Graphic>() ?? [], isShown ? 1 : 0, 0.2f, EaseType.EaseInOutQuad, delay: delay);
    }

    protected override void OnDisabled() => _fading?.Kill();
}
