using System.Diagnostics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>
/// Puts scenes together out of everybody's sight, one after the other and a little in each frame. With a window it takes just so
/// much time that no frame is late; without one it counts pieces, so that the same play always goes the same way.
/// </summary>
internal sealed class SceneLoader
{
    private const int PiecesInAStep = 200;
    private const int PicturesToShowUp = 10;
    private static readonly TimeSpan TimeInAPicture = TimeSpan.FromMilliseconds(10);
    private static readonly TimeSpan HurriedTimeInAPicture = TimeSpan.FromMilliseconds(40);

    private readonly List<(Scene Scene, IEnumerator<Piece> Pieces)> _waiting = [];
    private readonly List<Texture> _unpacked = [];
    private readonly Groundwork _groundwork = new();
    private long _turn = -1;
    private long _openedAt;

    // Between updates and tasks: whoever waits for a scene gets to it before its components start.
    public SceneLoader() => App.Current.During(Stage.Update, Work);

    private enum Piece
    {
        Done,
        WaitsForNextTurn,
    }

    public bool IsInAHurry
    {
        get;
        set
        {
            if (field && !value)
                Assets.Current.ForgetReadAhead();
            field = value;
        }
    }

    public Scene? Find(string name) => _waiting.Find(load => load.Scene.Name == name).Scene;

    public void Add(Scene scene, SceneContent content)
    {
        _waiting.Add((scene, PiecesOf(scene, content)));
        Work();
    }

    public void Remove(Scene scene) => _waiting.RemoveAll(load => load.Scene == scene);

    private IEnumerator<Piece> PiecesOf(Scene scene, SceneContent content)
    {
        var (hasWindow, begunAt) = (Renderer.Current.HasWindow, Renderer.Current.WindowsDrawn);
        var pictures = new List<Texture>();
        foreach (var asset in Assets.Current.ReadAllOf(content, hasWindow))
        {
            if (hasWindow && Assets.TextureOf(asset) is { } picture)
                pictures.Add(picture);
            if (hasWindow)
                (asset as Mesh)?.PrepareLighter();
            yield return hasWindow && asset == null ? Piece.WaitsForNextTurn : Piece.Done;
        }

        foreach (var part in content.Tree.BuildInParts(scene))
        {
            SceneTree.Current.Within(scene, part);
            yield return Piece.Done;
        }

        var groundwork = hasWindow && !IsInAHurry ? _groundwork.Begin(scene) : Task.CompletedTask;
        foreach (var part in hasWindow ? Rehearsal.Of(scene) : [])
        {
            part?.Invoke();
            yield return part == null ? Piece.WaitsForNextTurn : Piece.Done;
        }

        if (hasWindow && !IsInAHurry)
            pictures.AddRange(UnpackSeen(scene));
        while (!groundwork.IsCompleted || pictures.Exists(picture => picture.IsBeingUnpacked))
            yield return Piece.WaitsForNextTurn;
        // A scene that took several frames to put together also needs a frame of its own to wake.
        if (hasWindow && !IsInAHurry && Renderer.Current.WindowsDrawn > begunAt)
        {
            yield return Piece.WaitsForNextTurn;
            // So much is new in memory that the collector would otherwise halt the game while the scene wakes.
            GC.Collect(1, GCCollectionMode.Forced, blocking: true);
            yield return Piece.WaitsForNextTurn;
        }

        // In a hurry, another scene may follow that was read ahead with this one.
        if (!IsInAHurry)
            Assets.Current.ForgetReadAhead();
        _unpacked.AddRange(pictures);
        _openedAt = Renderer.Current.ScenesDrawn;
    }

    /// <summary>What will be in view as soon as the scene opens.</summary>
    private static IReadOnlyCollection<Texture> UnpackSeen(Scene scene)
    {
        if (Renderer.Current.FindMainCamera() is not { } camera)
            return [];
        var unpacked = new HashSet<Texture>();
        foreach (var sprite in scene.Roots.SelectMany(root => root.FindAll<Sprite>()))
        {
            if (sprite.Picture != null && camera.Sees(sprite.Bounds))
                Assets.Unpack(sprite.Picture, unpacked);
        }

        return unpacked;
    }

    private void Work()
    {
        // What is out of sight when the scene opens would only lie about in memory.
        if (_unpacked.Count > 0 && Renderer.Current.ScenesDrawn > _openedAt + PicturesToShowUp)
        {
            _unpacked.ForEach(picture => picture.ForgetUnpacked());
            _unpacked.Clear();
        }

        if (_waiting.Count == 0)
            return;

        // A late frame plays several steps, and must not get later by it.
        var renderer = Renderer.Current;
        var turn = renderer.HasWindow ? renderer.WindowsDrawn : App.Current.Clock.Frame;
        if (turn == _turn)
            return;
        _turn = turn;

        var (scene, pieces) = _waiting[0];
        var (start, time) = (Stopwatch.GetTimestamp(), IsInAHurry ? HurriedTimeInAPicture : TimeInAPicture);
        for (var count = 0; renderer.HasWindow ? Stopwatch.GetElapsedTime(start) < time : count < PiecesInAStep; count++)
        {
            if (!GoOn(scene, pieces))
            {
                Remove(scene);
                SceneTree.Current.Open(scene);
                renderer.Room.PutOff();
                return;
            }

            if (pieces.Current == Piece.WaitsForNextTurn)
                return;
        }
    }

    private static bool GoOn(Scene scene, IEnumerator<Piece> pieces)
    {
        try
        {
            return pieces.MoveNext();
        }
        catch
        {
            // Half a scene must not wake, and nobody may wait for it for ever.
            SceneTree.Current.Unload(scene);
            throw;
        }
    }
}
