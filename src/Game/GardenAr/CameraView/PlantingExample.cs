using Pelmora.Engine.Animation;
using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Shows which plant could stand on the table, by its outline, and how it gets there: a hand carries a picture of it from the
/// tray into the outline.
/// </summary>
public sealed class PlantingExample : Component
{
    private const int OutlinePixels = 512;

    /// <summary>Where the hand takes hold of a plant, seen from its earth: at the pot, below all that is worth a look.</summary>
    private static readonly Vector3 Grip = new(0.02f, -0.05f, 0);

    // Two ends of a plant, seen from its earth.
    private static readonly Vector3 LowerLeft = new(-0.2f, -0.13f, 0);
    private static readonly Vector3 UpperRight = new(0.2f, 0.35f, 0);

    private ARGardeningTrayPlant? _outlined;
    private Picture? _wholeOutline;
    private Picture? _emptyOutline;
    private Vector3 _start;
    private Vector3 _end;
    private float _smallScale;
    private bool _isCarried;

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

    /// <summary>Shows the plant itself, which is gone from the tray until the picture is.</summary>
    public required Image CarriedPicture { get; set; }

    /// <summary>Lets the picture come to rest in its place, and melt into the outline.</summary>
    public required ClipPlayer Landing { get; set; }

    /// <summary>The place on the table.</summary>
    public required Node Table { get; set; }
    public required Node TableEarth { get; set; }

    /// <summary>Lets the hand show the way out of the open tray.</summary>
    public void Show()
    {
        if (Interface.ShownBy is not { } camera)
            return;
        EndLanding();
        var plant = FindPlant(camera);
        DrawOutline(plant);
        var (box, sizeInPicture) = (CarriedPicture.Node.UseBox(), SizeOnScreen(OutlineCamera, TableEarth));
        box.Pivot = OutlineCamera.WorldToViewport(TableEarth.ToWorld(Grip)).AsVector2();
        if (!FindPlace())
            return;
        var size = SizeOnScreen(GameCamera, TableEarth);
        box.Size = Interface.Size * size / sizeInPicture;
        _smallScale = SizeOnScreen(camera, plant.PlantParent).Y / size.Y;
        _start = plant.PlantParent.ToWorld(Grip);
        var end = GameCamera.WorldToViewport(TableEarth.ToWorld(Grip));
        _end = camera.ViewportToWorld(end with { Z = camera.WorldToViewport(_start).Z });
        Managers.OnboardingManager.Play(camera, new OnboardingGesturePrompt(
            OnboardingGesture.DRAG, [_start, _end], 1.3f, 2.2f) { Carried = Carried, StaysBelow = true });
    }

    /// <summary>Whoever touches the outline while the tray is open wants its plant, and gets it.</summary>
    public void TakeOutlined() => _outlined?.OnClick();

    protected override void OnStart() => Listen(Landing.Ended, EndLanding);

    protected override void LateUpdate()
    {
        if (_outlined == null && GardeningTray.Plants is { Count: > 0 } plants)
            DrawOutline(plants[plants.Count / 2]);
        // While a plant may be on its way into it, the outline holds still.
        if (GardeningTray.Node.IsActive)
            (Invitation.LocalScale, Invitation.LocalAngles) = (Vector3.One, Vector3.Zero);
        if (!Landing.IsPlaying)
            FollowHand();
        else if (OnboardingManager.IsChildBusy)
            EndLanding();
        ShowOnce(_isCarried || Landing.IsPlaying ? CarriedPicture.Color.A : 0);
    }

    /// <summary>
    /// While its picture is out, the plant itself is neither in the tray nor in the outline: more than one would be a tangle.
    /// </summary>
    private void ShowOnce(float pictureShare)
    {
        Outline.Picture = pictureShare == 1 ? _emptyOutline : _wholeOutline;
        Outline.Node.IsSwitchedOn = pictureShare < 1 || !Landing.IsPlaying;
        if (_outlined.Exists())
            _outlined.PlantParent.LocalScale = new(1 - pictureShare);
    }

    private void FollowHand()
    {
        var wasCarried = _isCarried;
        _isCarried = Carried.IsActive;
        // It grows on its way to the size that it has in the room.
        var share = Math.Clamp((Carried.Position.Y - _start.Y) / (_end.Y - _start.Y), 0, 1);
        if (_isCarried)
            Carried.LocalScale = new(float.Lerp(_smallScale, 1, share));
        else if (wasCarried && share > 0.9f && !OnboardingManager.IsChildBusy)
            Land();
    }

    private void Land()
    {
        (Carried.IsSwitchedOn, Carried.Position, Carried.LocalScale) = (true, _end, Vector3.One);
        Landing.Play();
    }

    private void EndLanding()
    {
        Landing.Stop();
        // The next one begins whole again.
        Landing.Time = 0;
        Carried.IsSwitchedOn = false;
        ShowOnce(0);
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

    private static Vector2 SizeOnScreen(Camera camera, Node earth) => Vector2.Abs(
        (camera.WorldToViewport(earth.ToWorld(UpperRight)) - camera.WorldToViewport(earth.ToWorld(LowerLeft))).AsVector2());

    /// <summary>
    /// Of a long row, the first ones may be out of sight. Of two in the middle, the hand covers less when it takes the right one.
    /// </summary>
    private ARGardeningTrayPlant FindPlant(Camera camera) =>
        GardeningTray.Plants.MinBy(plant => MathF.Abs(camera.WorldToViewport(plant.Node.Position).X - 0.55f))!;

    private void DrawOutline(ARGardeningTrayPlant plant)
    {
        (Table.Position, Table.Rotation) = (Invitation.Position, Invitation.Rotation);
        if (plant == _outlined)
            return;
        _outlined = plant;
        Table.IsSwitchedOn = true;
        plant.PutPlantOn(TableEarth);
        var seen = ImageCapturer.CaptureImage(OutlineCamera, OutlinePixels, OutlinePixels).GetPixels();
        plant.PutPlantOn(null);
        Table.IsSwitchedOn = false;
        Run(DrawOutline(plant, seen));
    }

    /// <summary>It takes longer than a frame.</summary>
    private IEnumerator<Step> DrawOutline(ARGardeningTrayPlant plant, byte[] seen)
    {
        var (whole, empty, cutOut) = (seen, seen, seen);
        yield return Step.Through(JobQueue.Instance.Await(() =>
            (whole, empty, cutOut) = new DashedOutline(OutlinePixels, OutlinePixels).Draw(seen)));
        // Meanwhile another one may be asked for.
        if (plant == _outlined)
            (_wholeOutline, _emptyOutline, CarriedPicture.Picture) = (PictureOf(whole), PictureOf(empty), PictureOf(cutOut));
    }

    private static Picture PictureOf(byte[] pixels) => Picture.Of(Texture.FromPixels(OutlinePixels, OutlinePixels, pixels));
}
