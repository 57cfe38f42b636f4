namespace Pelmora.Presentation.Audio;

/// <summary>The sound of a shutter that goes down and up by turns.</summary>
public sealed class ShudderSound : Component
{
    /// <summary>Whether it is down, so that it goes up next.</summary>
    public bool Closing { get; set; }

    public void PlayShudderSound(bool small)
    {
        var way = Closing ? "Open" : "Close";
        Closing = !Closing;
        Managers.SoundManager.PlaySound($"Open_Ship_Window_{(small ? "Small" : "Large")}_{way}");
    }
}
