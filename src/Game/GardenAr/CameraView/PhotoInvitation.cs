namespace Pelmora.GardenAr.CameraView;

/// <summary>Lets the button of the camera step back as long as there is nothing in the room to take a picture of.</summary>
public sealed class PhotoInvitation : Component
{
    private const float FadeSeconds = 0.4f;
    private const float PaleAlpha = 0.42f;
    private const float SmallScale = 0.8f;

    private float _share;

    public required CanvasGroup Button { get; set; }
    public required ARGardeningController Garden { get; set; }
    public required ARPetController Pets { get; set; }

    protected override void Update()
    {
        var change = Clock.DeltaSeconds / FadeSeconds;
        _share = Math.Clamp(_share + (HasSubject() ? change : -change), 0, 1);
        Button.Alpha = float.Lerp(PaleAlpha, 1, _share);
        Button.Node.LocalScale = new(float.Lerp(SmallScale, 1, _share));
    }

    private bool HasSubject()
    {
        if (Garden.Plants.Count > 0)
            return true;
        foreach (var pet in Pets.Pets)
        {
            if (pet.Exists() && pet.IsVisible)
                return true;
        }

        return false;
    }
}
