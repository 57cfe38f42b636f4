using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Shows which plant could stand on the table, by its outline, and how it gets there: a hand takes it out of the tray, and for a
/// moment it stands in its place.
/// </summary>
public sealed class PlantingExample : Component
{
    private const int OutlinePixels = 512;
    private const float SecondsOnTable = 1.8f;

    /// <summary>For the way back: it vanishes on the table, and grows in the tray.</summary>
    private const float ScaleSeconds = 0.25f;

    /// <summary>Where the hand takes hold of a plant, seen from its earth: at the pot, below all that is worth a look.</summary>
    private static readonly Vector3 Grip = new(0.02f, -0.08f, 0);

    private ARGardeningTrayPlant? _plant;
    private ARGardeningTrayPlant? _outlined;
    private Node? _place;
    private Vector3 _start;
    private Vector3 _end;
    private Vector3 _smallScale;
    private Vector3 _largeScale;

    /// <summary>On the table; less than nothing is since then.</summary>
    private float _secondsLeft = -ScaleSeconds;

    public required ARGardeningTray GardeningTray { get; set; }
    public required ARInputController InputController { get; set; }

    /// <summary>The tray lies on it.</summary>
    public required Canvas Interface { get; set; }

    /// <summary>Sees the room.</summary>
    public required Camera GameCamera { get; set; }

    /// <summary>Stands where the child does, and sees nothing but a plant on the table.</summary>
    public required Camera OutlineCamera { get; set; }
    public required Sprite Outline { get; set; }

    /// <summary>Asks for a plant with the outline, which makes room for the plant itself.</summary>
    public required Node Invitation { get; set; }

    /// <summary>What the hand carries. Its middle is where the hand takes hold.</summary>
    public required Node Carried { get; set; }
    public required Node CarriedEarth { get; set; }

    /// <summary>The place on the table, with the ring of a plant that was just put down.</summary>
    public required Node Table { get; set; }
    public required Node TableEarth { get; set; }

    /// <summary>Lets the hand take a plant out of the open tray.</summary>
    public void Show()
    {
        if (Interface.ShownBy is not { } camera)
            return;
        PutPlantOn(null);
        _plant = FindPlant(camera);
        DrawOutline(_plant);
        if (!FindPlace())
            return;
        Table.LocalScale = _plant.PlantParent.LocalScale = Vector3.One;
        var earth = _plant.PlantParent;
        _start = earth.ToWorld(Grip);
        var end = GameCamera.WorldToViewport(TableEarth.ToWorld(Grip));
        _end = camera.ViewportToWorld(end with { Z = camera.WorldToViewport(_start).Z });
        _smallScale = earth.WorldScale;
        _largeScale = _smallScale * (BreadthOnScreen(GameCamera, TableEarth) / BreadthOnScreen(camera, earth));
        (Carried.Position, Carried.Rotation, CarriedEarth.LocalPosition) = (_start, earth.Rotation, -Grip);
        Managers.OnboardingManager.Play(camera, new OnboardingGesturePrompt(
            OnboardingGesture.DRAG, [_start, _end], 1.4f, 1.6f) { Carried = Carried, StaysBelow = true });
    }

    protected override void LateUpdate()
    {
        if (_outlined == null && GardeningTray.Plants is { Count: > 0 } plants)
            DrawOutline(plants[plants.Count / 2]);
        // While a plant may be on its way into it, the outline holds still.
        if (GardeningTray.Node.IsActive)
            (Invitation.LocalScale, Invitation.LocalAngles) = (Vector3.One, Vector3.Zero);
        if (_plant == null)
            return;
        if (Carried.IsActive)
        {
            // It grows on its way to the size that it has in the room.
            var share = Math.Clamp((Carried.Position.Y - _start.Y) / (_end.Y - _start.Y), 0, 1);
            Carried.WorldScale = Vector3.Lerp(_smallScale, _largeScale, share);
            PutPlantOn(CarriedEarth);
            _secondsLeft = share > 0.99f ? SecondsOnTable : -ScaleSeconds;
            return;
        }

        // Whoever is at work needs the plant in the tray.
        _secondsLeft = OnboardingManager.IsChildBusy ? -ScaleSeconds : _secondsLeft - Clock.DeltaSeconds;
        PutPlantOn(_secondsLeft > 0 ? TableEarth : null);
        Table.LocalScale = new(Math.Clamp(_secondsLeft / ScaleSeconds, 0, 1));
        _plant.PlantParent.LocalScale = new(Math.Clamp(-_secondsLeft / ScaleSeconds, 0, 1));
    }

    /// <summary>Whoever has turned away from the table is shown that a plant can stand there, too.</summary>
    private bool FindPlace()
    {
        if (GameCamera.WorldToViewport(Invitation.Position) is { X: > 0.2f and < 0.8f, Y: > 0.4f and < 0.8f, Z: > 0 })
            return true;
        if (!InputController.GetLookHit(out ARRaycastHit hit))
            return false;
        (Table.Position, Table.Rotation) = (hit.Position, Angles.Turn(0, GameCamera.Node.LocalAngles.Y, 0));
        return true;
    }

    private static float BreadthOnScreen(Camera camera, Node earth) =>
        MathF.Abs(camera.WorldToViewport(earth.ToWorld(Vector3.UnitX)).X - camera.WorldToViewport(earth.Position).X);

    /// <summary>
    /// Of a long row, the first ones may be out of sight. Of two in the middle, the hand covers less when it takes the right one.
    /// </summary>
    private ARGardeningTrayPlant FindPlant(Camera camera) =>
        GardeningTray.Plants.MinBy(plant => MathF.Abs(camera.WorldToViewport(plant.Node.Position).X - 0.55f))!;

    /// <param name="place">none is its own in the tray</param>
    private void PutPlantOn(Node? place)
    {
        if (place == _place)
            return;
        _place = place;
        _plant?.PutPlantOn(place);
        Table.IsSwitchedOn = place == TableEarth;
        Invitation.IsSwitchedOn = !Table.IsSwitchedOn;
    }

    private void DrawOutline(ARGardeningTrayPlant plant)
    {
        (Table.Position, Table.Rotation) = (Invitation.Position, Invitation.Rotation);
        if (plant == _outlined)
            return;
        _outlined = plant;
        Table.IsSwitchedOn = true;
        Table.LocalScale = Vector3.One;
        plant.PutPlantOn(TableEarth);
        var seen = ImageCapturer.CaptureImage(OutlineCamera, OutlinePixels, OutlinePixels);
        plant.PutPlantOn(null);
        Table.IsSwitchedOn = false;
        Outline.Picture = Picture.Of(new DashedOutline(OutlinePixels, OutlinePixels).Draw(seen));
    }
}
