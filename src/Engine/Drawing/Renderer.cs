using System.Numerics;
using System.Runtime;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

public enum PictureQuality
{
    /// <summary>Light for each pixel, and shadows.</summary>
    Full,

    /// <summary>Light for each corner, simpler meshes, no shadows but the dark patches under things.</summary>
    Light,
}

/// <summary>Draws what the cameras see: into textures in every step, and into the window when the program asks for it.</summary>
public sealed class Renderer
{
    private readonly DrawOrder _order = new();
    private readonly DrawList _list = new();
    private readonly SceneLight _usualLight = new();
    private readonly Sight _sight = new();
    private readonly PicturePace _pace = new();
    private RenderTarget? _window;
    private long _flowsUntil;

    public Renderer() => App.Current.During(Stage.Draw, DrawTargets);

    public static Renderer Current => App.Current.Get<Renderer>();

    /// <summary>
    /// Without one everything goes on but nothing is drawn. The program makes it, or a test that wants to look.
    /// </summary>
    public GraphicsDevice? Device
    {
        get;
        set
        {
            field = value;
            value?.Activate();
            (Quality, Samples) = value is { IsSoftware: true } ? (PictureQuality.Light, 0) : (PictureQuality.Full, 4);
        }
    }

    public bool HasWindow => Device is { HasWindow: true };

    /// <summary>Starts as the device can bear it, and falls by itself on a machine that turns out to be slow.</summary>
    public PictureQuality Quality { get; set; }

    /// <summary>For smooth edges in the window: 0, 2 or 4. It follows what the machine can bear, too.</summary>
    public int Samples { get; set; } = 4;

    /// <summary>Where the processor draws the window without samples, a filter smooths the outlines of solid things.</summary>
    public bool FiltersEdges { get; set; } = true;

    internal CardRoom Room { get; } = new();

    /// <summary>How often the window was drawn so far.</summary>
    public long WindowsDrawn { get; private set; }

    /// <summary>All cameras that are switched on, the oldest first.</summary>
    internal List<Camera> Running { get; } = [];

    /// <summary>How often the window was drawn with the scene in it, and not only with something that covers all of it.</summary>
    internal long ScenesDrawn { get; private set; }

    /// <summary>Draws all cameras that look into the window and shows it; called once per real frame.</summary>
    public void DrawWindow()
    {
        if (Device == null)
            return;

        WindowsDrawn++;
        var latency = WindowsDrawn < _flowsUntil ? GCLatencyMode.SustainedLowLatency : GCLatencyMode.Interactive;
        if (Device.HasWindow && GCSettings.LatencyMode != latency)
            GCSettings.LatencyMode = latency;
        Room.MakeRoom(WindowsDrawn, Device.IsSoftware);
        Device.DeleteUnused();
        var screen = App.Current.Get<Screen>();
        if (_window?.Width != screen.PixelWidth || _window.Height != screen.PixelHeight || _window.Samples != Samples)
            _window = new(screen.PixelWidth, screen.PixelHeight, Samples);
        _order.Survey(SceneTree.Current);
        for (var i = 0; i < _order.Cameras.Count; i++)
        {
            if (_order.Cameras[i] is { Target: { } target, DrawsWithWindow: true } camera)
                Draw(camera, target, Device);
        }

        _window.Clear(Color.Black);
        var isSeen = false;
        var lowest = FindLowestSeen();
        ScenesDrawn += lowest == 0 ? 1 : 0;
        for (var i = lowest; i < _order.Cameras.Count; i++)
        {
            if (_order.Cameras[i].Target != null)
                continue;
            Draw(_order.Cameras[i], _window, Device);
            isSeen = true;
        }

        // While the game is still loading, the window keeps its first frame.
        if (!Device.HasWindow || !isSeen)
            return;
        Device.PaintBars();
        _window.On(Device).CopyTo(0, Device.Shown);
        Device.Present();
        _pace.Watch(this, FrameRate.Current.PerSecond);
    }

    /// <summary>
    /// Keeps a flight of the camera fluent that leads to where everything is new; call it in each step of the flight. Large
    /// pictures come one after the other, each soft for a moment, and the collector does not halt the game for a smaller heap.
    /// </summary>
    /// <param name="coming">what will be seen, the first in view first</param>
    public void KeepFlowing(IReadOnlyList<Texture> coming)
    {
        // More at once get into the way of the drawing.
        const int UnpackedAtOnce = 2;
        var busy = 0;
        for (var i = 0; i < coming.Count && busy < UnpackedAtOnce; i++)
        {
            coming[i].Prepare();
            busy += coming[i].IsBeingUnpacked ? 1 : 0;
        }

        Room.Share();
        _flowsUntil = WindowsDrawn + 2;
    }

    /// <summary>Draws the window as a good machine shows it, however simple the pictures are here.</summary>
    public Texture TakePicture()
    {
        var (quality, samples) = (Quality, Samples);
        (Quality, Samples) = (PictureQuality.Full, 4);
        Room.TakeAll();
        DrawWindow();
        (Quality, Samples) = (quality, samples);
        return ReadWindow();
    }

    /// <summary>What the window showed last.</summary>
    public Texture ReadWindow() => _window ?? throw new InvalidOperationException("Nothing was drawn into the window yet.");

    /// <summary>Whether something solid hides a place from an eye.</summary>
    /// <param name="counts">whether a node can hide anything; what may move away should not</param>
    public bool IsCovered(Vector3 eye, Vector3 place, Func<Node, bool> counts)
    {
        _order.Survey(SceneTree.Current);
        foreach (ref readonly var entry in _order.All)
        {
            if (entry.Thing is Model model && model.Covers(eye, place) && counts(model.Node))
                return true;
        }

        return false;
    }

    internal void Draw(Camera camera)
    {
        if (Device == null)
            return;
        _order.Survey(SceneTree.Current);
        Draw(camera, camera.Target ?? throw new InvalidOperationException($"{camera} has no target to draw into."), Device);
    }

    /// <summary>Paints a list in the light that the window had last.</summary>
    internal void Rehearse(DrawList list, RenderTarget target)
    {
        var scene = new SceneValues { View = Matrix4x4.Identity };
        _order.Light.Fill(ref scene);
        Device?.Painter.HasFullLight = Quality == PictureQuality.Full;
        Device?.Painter.Paint(list, scene, target, new(0, 0, target.Width, target.Height));
    }

    internal void Blit(Texture source, RenderTarget target, Material? through) =>
        Device?.Painter.PaintWhole(target, through ?? CommonLooks.Current.Copy, source);

    internal Camera? FindMainCamera()
    {
        Camera? first = null;
        for (var i = 0; i < Running.Count; i++)
        {
            var camera = Running[i];
            if (camera.Node.Tag == "MainCamera")
                return camera;
            if (camera.Target == null && (first == null || camera.Depth < first.Depth))
                first = camera;
        }

        return first;
    }

    private int FindLowestSeen()
    {
        for (var i = _order.Cameras.Count - 1; i > 0; i--)
        {
            if (_order.Cameras[i] is { CoversAll: true, Target: null })
                return i;
        }

        return 0;
    }

    private void DrawTargets()
    {
        Device?.DeleteUnused();
        _order.Survey(SceneTree.Current);
        _sight.Look(_order);
        for (var i = 0; i < _order.Cameras.Count; i++)
        {
            if (_order.Cameras[i] is { Target: { } target, DrawsWithWindow: false } camera && Device != null)
                Draw(camera, target, Device);
        }
    }

    private void Draw(Camera camera, RenderTarget target, GraphicsDevice device)
    {
        var area = PixelArea.Of(target, camera.Viewport);
        _order.LookThrough(camera);
        var view = camera.ViewMatrix * camera.ProjectionMatrix;
        _list.SpriteMasks.Running = _order.Masks;
        _list.PixelSize = device is { IsSoftware: true, HasWindow: true } ? new(area.Width, area.Height) : null;
        _list.Start(view, area.Height, camera.IsMirrored);
        foreach (var entry in _order.Seen)
        {
            try
            {
                entry.Thing.Draw(_list);
            }
            catch (Exception exception)
            {
                App.Current.Fail(entry.Thing, exception);
            }
        }

        _list.End();
        var scene = new SceneValues { View = view, Eye = new(camera.Node.Position, (float)App.Current.Clock.Seconds) };
        var light = camera.IgnoresLamps ? _usualLight : _order.Light;
        light.Fill(ref scene);
        // Whatever lies over the scene is near, and no haze covers it.
        if (camera.Background == null)
            scene.Haze.W = 0;
        device.Painter.HasFullLight = Quality == PictureQuality.Full;
        if (Quality == PictureQuality.Full && _order.ShadowCasters(camera) is { } casters)
        {
            (scene.ShadowView, var width) = ShadowMap.ViewOf(casters, light.TowardsSun);
            scene.Sun.W = light.Surroundings.ShadowSoftness / width;
            device.Painter.PaintShadows(_list, scene);
        }

        if (camera.Background is { } background)
            target.On(device).Clear(area, background);
        device.Painter.LeavesOut = target == _window && !Room.TakesAll;
        device.Painter.Paint(_list, scene, target, area, FiltersEdges && device.IsSoftware && target == _window && Samples == 0);
        device.Painter.LeavesOut = false;
    }
}

/// <summary>A part of a picture in whole pixels, from the lower left.</summary>
internal readonly record struct PixelArea(int Left, int Bottom, int Width, int Height)
{
    public static PixelArea Of(Texture picture, Rect shares)
    {
        var (left, bottom) = (At(shares.X, picture.Width), At(shares.Y, picture.Height));
        return new(left, bottom, At(shares.Max.X, picture.Width) - left, At(shares.Max.Y, picture.Height) - bottom);

        static int At(float share, int size) => (int)MathF.Round(share * size);
    }
}
