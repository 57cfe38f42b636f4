/*
 * Gives the tests of the page maker a running game and the steps they share. Begin starts each
 * test with a new game in which the camera is allowed. A test then plugs in its webcams and calls
 * Visit, or lets TakePhoto do both and go on to a finished photo. From Visit on, Completed and
 * Dust collect the signals for finished activities and awards.
 */
using System.Numerics;
using Pelmora.Creations.PhotoPages;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Video;
using static Pelmora.Tests.Creations.PhotoPages.CameraViews;

namespace Pelmora.Tests.Creations.PhotoPages;

/// <summary>A child turns photos into pages.</summary>
public abstract class PhotoPageVisit
{
    protected static readonly WebcamInfo Front = new("Front", true);

    protected HeadlessGame Play { get; private set; } = null!;
    protected List<string> Completed { get; } = [];
    protected List<float> Dust { get; } = [];
    protected static CreateAPageLocation Place => Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>()!;
    protected static Texture Page => Place.PhotoMgr.FinalTexture!;
    protected string PagesFolder => Path.Combine(Play.DataFolder, "UserCreatedPages");
    /// <summary>
    /// Leaves out the thumbnails, so one saved page is one entry. The folder has to exist, or
    /// GetFiles throws.
    /// </summary>
    protected string[] Pages => [.. Directory.GetFiles(PagesFolder, "ucp_*.jpg").Where(file => !file.Contains("_thumb"))];

    [SetUp]
    public void Begin()
    {
        Play = new(640, 400);
        Play.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
        // NUnit by default uses one instance for the tests of a class, so the lists would carry
        // over what an earlier test gathered.
        Completed.Clear();
        Dust.Clear();
    }

    [TearDown]
    public void End() => Play.Dispose();

    protected void TakePhoto(Func<int, Texture>? seen = null)
    {
        _ = new PluggedWebcams(seen ?? BarAtTheLeft, [640], Front);
        Visit();
        Play.Advance(4);
        Play.Tap("Capture");
        Play.Advance(4);
    }

    /// <summary>A place on the page, wherever it lies on the screen.</summary>
    protected static Vector2 OnPage(float x, float y)
    {
        // Fractions count from a corner and the surface from its middle: x = 0.3 becomes -0.2 of
        // the width. Going through the camera keeps the point right when the page is moved or
        // enlarged.
        var surface = Place.SurfaceMgr;
        var place = surface.Node.ToWorld(new((x - 0.5f) * surface.Size.X, (y - 0.5f) * surface.Size.Y, 0));
        return surface.MainCamera.WorldToViewport(place).AsVector2();
    }

    protected void AddPicture()
    {
        Play.Tap("Pictures");
        Play.Advance(1.5f);
        Play.Tap(0.5f, 0.15f);
        Play.Advance(1);
    }

    protected void Visit()
    {
        Play.Start("CreateAPage");
        Play.Until(() => Launch.IsShowing("CreateAPage") && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        // The listeners come last, so nothing from the start or the first day's prizes is counted.
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
        Signal.AddListener(SignalType.CreativityAwarded, Dust.Add);
    }
}
