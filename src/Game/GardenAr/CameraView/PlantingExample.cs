using Pelmora.Engine.Animation;
using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Shows which plant could stand on the table, by its outline, and how it gets there: a hand takes it out of the tray and holds
/// it in its place, until it flies back.
/// </summary>
public sealed class PlantingExample : Component
{
    private const int OutlinePixels = 512;
    private const float SecondsBack = 0.6f;

    /// <summary>In shares of the way back.</summary>
    private const float HeightOfFlight = 0.15f;

    /// <summary>Where the hand takes hold of a plant, seen from its earth: at the pot, below all that is worth a look.</summary>
    private static readonly Vector3 Grip = new(0.02f, -0.05f, 0);

    private ARGardeningTrayPlant? _plant;
    private ARGardeningTrayPlant? _outlined;
    private Picture? _wholeOutline;
    private Picture? _emptyOutline;
    private Node? _place;
    private Vector3 _start;
    private Vector3 _end;
    private Vector3 _smallScale;
    private Vector3 _largeScale;
    private (Vector3 Position, Vector3 Scale) _farthest;
    private float _secondsBack;

    public required ARGardeningTray GardeningTray { get; set; }
    public required ARInputController InputController { get; set; }

    /// <summary>The tray lies on it.</summary>
    public required Canvas Interface { get; set; }

    /// <summary>Sees the room.</summary>
    public required Camera GameCamera { get; set; }

    /// <summary>Stands where the child does, and sees nothing but a plant on the table.</summary>
    public required Camera OutlineCamera { get; set; }
    public required Sprite Outline { get; set; }

    /// <summary>Asks for a plant with the outline.</summary>
    public required Node Invitation { get; set; }

    /// <summary>What the hand carries. Its middle is where the hand takes hold.</summary>
    public required Node Carried { get; set; }
    public required Node CarriedEarth { get; set; }

    /// <summary>Stands for the earth of a plant on its way back.</summary>
    public required Node Returning { get; set; }

    /// <summary>The place on the table.</summary>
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
        var earth = _plant.PlantParent;
        _start = earth.ToWorld(Grip);
        var end = GameCamera.WorldToViewport(TableEarth.ToWorld(Grip));
        _end = camera.ViewportToWorld(end with { Z = camera.WorldToViewport(_start).Z });
        _smallScale = earth.WorldScale;
        _largeScale = _smallScale * (BreadthOnScreen(GameCamera, TableEarth) / BreadthOnScreen(camera, earth));
        (Carried.Position, Carried.Rotation, CarriedEarth.LocalPosition) = (_start, earth.Rotation, -Grip);
        // It stays at the end for as long as it took to get there.
        Managers.OnboardingManager.Play(camera, new OnboardingGesturePrompt(
            OnboardingGesture.DRAG, [_start, _end, _end], 2.8f, 1.6f) { Carried = Carried, StaysBelow = true });
    }

    /// <summary>Whoever touches the outline while the tray is open wants its plant, and gets it.</summary>
    public void TakeOutlined() => _outlined?.OnClick();

    protected override void LateUpdate()
    {
        if (_outlined == null && GardeningTray.Plants is { Count: > 0 } plants)
            DrawOutline(plants[plants.Count / 2]);
        // While a plant may be on its way into it, the outline holds still.
        if (GardeningTray.Node.IsActive)
            (Invitation.LocalScale, Invitation.LocalAngles) = (Vector3.One, Vector3.Zero);
        if (_plant != null)
            MovePlant(_plant.PlantParent);
        // Two plants in front of each other would be a tangle.
        Outline.Picture = _place == null ? _wholeOutline : _emptyOutline;
    }

    private void MovePlant(Node home)
    {
        if (Carried.IsActive)
        {
            // It grows on its way to the size that it has in the room.
            var share = Math.Clamp((Carried.Position.Y - _start.Y) / (_end.Y - _start.Y), 0, 1);
            Carried.WorldScale = Vector3.Lerp(_smallScale, _largeScale, share);
            PutPlantOn(CarriedEarth);
            (_farthest, _secondsBack) = ((CarriedEarth.Position, CarriedEarth.WorldScale), 0);
            return;
        }

        _secondsBack += Clock.DeltaSeconds;
        // Whoever is at work needs the plant in the tray.
        if (_place == null || _secondsBack >= SecondsBack || OnboardingManager.IsChildBusy)
        {
            PutPlantOn(null);
            return;
        }

        var back = Ease.Smooth.At(_secondsBack / SecondsBack);
        var rise = Vector3.UnitY * (HeightOfFlight * 4 * back * (1 - back) * Vector3.Distance(_farthest.Position, home.Position));
        (Returning.Position, Returning.Rotation) = (Vector3.Lerp(_farthest.Position, home.Position, back) + rise, home.Rotation);
        Returning.WorldScale = Vector3.Lerp(_farthest.Scale, home.WorldScale, back);
        PutPlantOn(Returning);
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
        if (place != _place)
            _plant?.PutPlantOn(place);
        _place = place;
    }

    private void DrawOutline(ARGardeningTrayPlant plant)
    {
        (Table.Position, Table.Rotation) = (Invitation.Position, Invitation.Rotation);
        if (plant == _outlined)
            return;
        _outlined = plant;
        Table.IsSwitchedOn = true;
        plant.PutPlantOn(TableEarth);
        // Its line has soft edges of its own, so the picture of the plant needs none.
        var seen = ImageCapturer.CaptureImage(OutlineCamera, OutlinePixels, OutlinePixels, isSmooth: false).GetPixels();
        plant.PutPlantOn(null);
        Table.IsSwitchedOn = false;
        Run(DrawOutline(plant, seen));
    }

    /// <summary>It takes longer than a frame.</summary>
    private IEnumerator<Step> DrawOutline(ARGardeningTrayPlant plant, byte[] seen)
    {
        var (whole, empty) = (seen, seen);
        yield return Step.Through(JobQueue.Instance.Await(() =>
            (whole, empty) = new DashedOutline(OutlinePixels, OutlinePixels).Draw(seen)));
        // Meanwhile another one may be asked for.
        if (plant == _outlined)
            (_wholeOutline, _emptyOutline) = (PictureOf(whole), PictureOf(empty));
    }

    private static Picture PictureOf(byte[] pixels) => Picture.Of(Texture.FromPixels(OutlinePixels, OutlinePixels, pixels));
}
