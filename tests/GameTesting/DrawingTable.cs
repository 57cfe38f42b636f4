using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;

namespace Pelmora.Testing;

/// <summary>A drawing canvas with all its brushes, and a child at it. Points are in units of the page, from its middle.</summary>
public sealed class DrawingTable : IDisposable
{
    private readonly string _id;

    /// <param name="page">a colouring page; none is an empty sheet</param>
    /// <param name="dataFolder">of a table where this child has drawn before; it goes with this table</param>
    public DrawingTable(string page = "", string id = "fd_test", string dataFolder = "", bool goesOn = false,
        int width = 800, int height = 600)
    {
        _id = id;
        Game = new(width, height, dataFolder);
        Game.Add<InputManager>();
        Game.Add<AssetBundleHelperManager>();
        Game.Add<DataHub>();
        Game.Add<SaveManager>();
        Game.Add<AssetManager>();
        Game.Add<ArtOrganizer>();
        var inventory = Game.Add<Inventory>();
        foreach (var kind in new[] { InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.Sticker, InvType.Effect })
            Play(inventory.LoadType(kind));

        Play(Game.Add<SoundManager>().LoadAudioBundle("audio/coloring"));

        Canvas = Game.Spawn("DrawingCanvas").Get<SurfaceManager>();
        Canvas.SavesByItself = true;
        Canvas.SetColoringSavePageId(id, goesOn);
        if (page.Length > 0)
            Canvas.SetColoringLines(new() { Asset = page, RegionsAsset = page + "_Regions", OriginType = ColoringType.Coloring });
        Canvas.Initialize();
        Game.Step(10);
    }

    public HeadlessGame Game { get; }
    public SurfaceManager Canvas { get; }
    public Texture Paint => Canvas.Coloring.PaintTexture;

    public void Use(string brush, string color = "FF0000", float scale = 1)
    {
        Signal.Send(SignalType.SelectColoringTool, ToolType.Crayon);
        Signal.Send(SignalType.SelectBrush, brush);
        Signal.Send(SignalType.SelectColor, new SwatchData { Color = color });
        Signal.Send(SignalType.SelectColoringToolScale, scale);
    }

    /// <summary>Goes from point to point with one finger, and waits until the stroke is done.</summary>
    public void Draw(params Vector2[] points)
    {
        if (points.Length == 1)
            points = [points[0], points[0]];
        var size = App.Current.Get<Screen>().Size;
        Game.Drag(0.3f, [.. points.Select(point => OnScreen(point) / size)]);
        Game.Step(3);
    }

    /// <summary>Puts a finger somewhere, moves it or lifts it.</summary>
    public void Finger(TouchPhase phase, Vector2 point, int finger = 0) => Game.Touch(phase, OnScreen(point), finger);

    /// <summary>RRGGBBAA of the paint alone.</summary>
    public string ColorAt(Vector2 point)
    {
        var share = point / Canvas.Size + new Vector2(0.5f);
        return Paint.GetPixel((int)(share.X * Paint.Width), (int)(share.Y * Paint.Height)).ToHex();
    }

    public bool IsPaintedAt(float x, float y) => ColorAt(new(x, y))[6..] != "00";

    /// <summary>The colour that stands for a region of the page.</summary>
    public string RegionAt(Vector2 point)
    {
        var regions = Canvas.Lines!.RegionsTexture!;
        var share = point / Canvas.Size + new Vector2(0.5f);
        return regions.GetPixel((int)(share.X * regions.Width), (int)(share.Y * regions.Height)).ToHex();
    }

    /// <summary>Rounding may differ by a shade here and there when strokes are drawn again.</summary>
    public static bool AreAlike(byte[] one, byte[] other)
    {
        var different = 0;
        for (var i = 0; i < one.Length; i++)
            different += Math.Abs(one[i] - other[i]) > 3 ? 1 : 0;
        return different < one.Length / 20_000;
    }

    public bool Save()
    {
        var isSaved = (bool?)null;
        Canvas.Serialize(success => isSaved = success);
        Game.Until(() => isSaved != null);
        return isSaved!.Value;
    }

    public bool Open()
    {
        var isOpen = (bool?)null;
        Canvas.Deserialize(success => isOpen = success);
        Game.Until(() => isOpen != null);
        return isOpen!.Value;
    }

    /// <summary>Leaves the table and comes back to it another day.</summary>
    public DrawingTable ComeBack()
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-test-").FullName;
        CopyTo(folder);
        Dispose();
        return new(id: _id, dataFolder: folder, goesOn: true);
    }

    public void Dispose()
    {
        Game.Dispose();
        if (Directory.Exists(Game.DataFolder))
            Directory.Delete(Game.DataFolder, true);
    }

    private void CopyTo(string folder)
    {
        foreach (var file in Directory.GetFiles(Game.DataFolder, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(Game.DataFolder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    private Vector2 OnScreen(Vector2 point)
    {
        var place = Canvas.MainCamera.WorldToScreen(Canvas.Node.ToWorld(new(point, 0)));
        return new(place.X, place.Y);
    }

    private void Play(IEnumerator<Step> steps)
    {
        var task = Managers.Inventory.Run(steps);
        Game.Until(() => !task.Running);
    }
}
