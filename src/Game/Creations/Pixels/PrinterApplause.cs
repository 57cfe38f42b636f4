namespace Pelmora.Creations.Pixels;

/// <summary>
/// Makes much of a finished figure: the view comes nearer, blocks fly, and a voice says what can be done with it.
/// </summary>
public sealed class PrinterApplause : Component
{
    public required PixelObjectPrinter Printer { get; set; }
    public required Particles Confetti { get; set; }

    /// <summary>Carries the camera.</summary>
    public required Node Dolly { get; set; }
    public Vector3 Approach { get; set; }
    public required SoundId Words { get; set; }

    /// <summary>Leads nowhere until the figure is finished, and looks so.</summary>
    public required Button WayBack { get; set; }

    protected override void OnEnabled()
    {
        Dolly.LocalPosition = default;
        WayBack.IsInteractable = false;
        Listen(Printer.Finished, Applaud);
    }

    protected override void OnDisabled()
    {
        Tween.KillAll();
        Managers.SoundManager.StopSounds(Words);
    }

    private void Applaud()
    {
        WayBack.IsInteractable = true;
        Confetti.Play();
        Managers.SoundManager.PlaySound(Words);
        Tween.LocalMoveTo(Dolly, Approach, 1.2f, EaseType.EaseInOutQuad);
    }
}
