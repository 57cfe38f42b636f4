namespace Pelmora.WorldProps.Homes;

/// <summary>The door of a house or a cupboard, which swings open and shut when it is tapped.</summary>
public sealed class Door : Component
{
    private float _currentPercent;
    private FrameTask? _doorCoroutine;

    public required Node Leaf { get; set; }
    public Vector3 ClosedAngle { get; set; }
    public Vector3 OpenAngle { get; set; } = new(0, 110, 0);

    /// <summary>Whole swings in a second.</summary>
    public float Rate { get; set; } = 2;

    /// <summary>They shut when this one opens.</summary>
    public IReadOnlyList<Door> ConflictWith { get; set; } = [];
    public SoundId OpenSound { get; set; } = "Neighborhood_Cabinet_Open";
    public SoundId CloseSound { get; set; } = "Neighborhood_Cabinet_Close";

    /// <summary>Or on its way there.</summary>
    public bool IsOpen { get; private set; }

    public void OnClick()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    public void Open()
    {
        if (IsOpen)
            return;
        Swing(isOpen: true, OpenSound);
        foreach (var other in ConflictWith)
            other.Close();
    }

    public void Close()
    {
        if (IsOpen)
            Swing(isOpen: false, CloseSound);
    }

    private void Swing(bool isOpen, SoundId sound)
    {
        this.PlayHere(sound);
        IsOpen = isOpen;
        _doorCoroutine?.Stop();
        _doorCoroutine = Run(Gradually.Towards(_currentPercent, isOpen ? 1 : 0, Rate, share =>
            Leaf.LocalAngles = Vector3.Lerp(ClosedAngle, OpenAngle, _currentPercent = share)));
    }
}
