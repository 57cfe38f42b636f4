namespace Pelmora.Creations.PhotoPages;

/// <summary>The rubber lies on the photo, goes along with the finger that rubs, and stays where that has let go of it.</summary>
public sealed class RubberInHand : Component
{
    /// <summary>Over the photo and back to where the hand takes the rubber, seen from the middle.</summary>
    private static readonly Vector3[] ShownWay =
        [new(520, 260, 0), new(-360, 200, 0), new(360, 60, 0), new(-360, -80, 0), new(360, -220, 0), new(520, 260, 0)];

    public required SurfaceManager Surface { get; set; }

    /// <summary>Is on while a hand shows how to rub, and where that holds the rubber.</summary>
    public required Node Shown { get; set; }

    /// <summary>Fall off while it rubs.</summary>
    public required Particles Crumbs { get; set; }

    public void ShowHow() => Managers.OnboardingManager.Play(Surface.MainCamera,
        new OnboardingGesturePrompt(OnboardingGesture.DRAG, [.. ShownWay.Select(Surface.Node.ToWorld)], 3, 2) { Carried = Shown },
        "Standard");

    protected override void Update()
    {
        var (box, isRubbing) = (Node.UseBox(), Surface.Coloring.StrokeStarted);
        var before = box.Place;
        if (isRubbing && InputState.Current.Leading is { } finger)
            box.Place = Vector2.Clamp(
                Surface.ConvertScreenPointToSurfacePoint(finger.Position), Surface.Size / -2, Surface.Size / 2);
        else if (Shown.IsSwitchedOn)
            box.Place = Surface.Node.ToLocal(Shown.Position).AsVector2();
        Crumbs.IsEmitting = isRubbing && box.Place != before;
    }
}
