namespace Pelmora.Presentation.Audio;

/// <summary>The sound of a shutter that goes down and up by turns.</summary>
public sealed class ShudderSound : Component
{
    private bool _closing;

    public void PlayShudderSound(bool small)
    {
        // The first time it goes down.
        var way = _closing ? "Open" : "Close";
        _closing = !_closing;
        Managers.SoundManager.PlaySound($"Open_Ship_Window_{(small ? "Small" : "Large")}_{way}");
    }
}
