/*
 * Dresses a placeholder pet in a list of accessories and saves a PNG of each, seen through the
 * main camera. The cycle buttons switch between the cameras, one at a time, and the screenshot
 * button starts a run over AccessoryPrefabs. SetAccessory takes off the previous thing before the
 * next goes on, so the last one stays on the pet when the run ends.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Pet.DressUp;

/// <summary>For people who make things to wear: puts them on a pet one after another, and saves a picture of each.</summary>
public sealed class CostumeScreenshots : Component
{
    private const string TestFile = "test.png";

    /// <summary>
    /// One before the first, so that the Cycle(1) in OnStart lands on camera 0.
    /// </summary>
    private int _index = -1;
    private PetAccessory? _currAccessory;

    public required PetBase PetPlaceholder { get; set; }
    public IReadOnlyList<Template> AccessoryPrefabs { get; set; } = [];
    public int ImageWidth { get; set; } = 1024;
    public int ImageHeight { get; set; } = 1024;
    public IReadOnlyList<Camera> Cameras { get; set; } = [];
    public Text? ScreenshotButtonText { get; set; }

    public void OnScreenshotButtonClicked() => Run(DoScreenshots());

    public void OnCycleUpClicked() => Cycle(1);

    public void OnCycleDownClicked() => Cycle(-1);

    public void SetMainCamera(Camera camera)
    {
        foreach (var other in Cameras)
            other.Node.IsSwitchedOn = false;
        camera.Node.IsSwitchedOn = true;
        ScreenshotButtonText?.Content = $"{camera.Node.Name}\nScreenshot";
    }

    public void SetAccessory(Template accessory)
    {
        if (_currAccessory.Exists())
            PetPlaceholder.RemoveAccessory(_currAccessory.AccessoryId);
        var whole = accessory.Spawn();
        _currAccessory = whole.FindInChildren<PetAccessory>();
        if (_currAccessory != null)
            PetPlaceholder.AddAccessory(_currAccessory);
        // The piece may sit below the root of what was spawned, and then the rest is thrown away.
        // If no piece was found, null is not equal to the root either, and the whole copy goes.
        if (_currAccessory?.Node != whole)
            whole.Destroy();
    }

    public void SnapScreenshot(Camera camera, string fileName) => ImageCapturer.CapturePNG(camera, ImageWidth, ImageHeight,
        Path.Combine(App.Current.Settings.DataFolder, "DebugScreenshots/", fileName.Length > 0 ? fileName : TestFile));

    protected override void OnStart() => Cycle(1);

    private void Cycle(int by)
    {
        if (Cameras.Count == 0)
            return;
        // Adding the count keeps the remainder from going negative: with 3 cameras, one step down
        // from 0 gives (0 - 1 + 3) % 3 = 2.
        _index = (_index + by + Cameras.Count) % Cameras.Count;
        SetMainCamera(Cameras[_index]);
    }

    private IEnumerator<Step> DoScreenshots()
    {
        if (Camera.Main is not { } camera)
            yield break;
        // With nothing to put on, a single picture is taken of the pet as it stands.
        if (AccessoryPrefabs.Count == 0)
            SnapScreenshot(camera, TestFile);
        foreach (var accessory in AccessoryPrefabs)
        {
            SetAccessory(accessory);
            // Lets some frames pass between putting the thing on and taking its picture.
            yield return Step.Seconds(0.1f);
            SnapScreenshot(camera, $"{accessory.Name}_Icon.png");
        }
    }
}
