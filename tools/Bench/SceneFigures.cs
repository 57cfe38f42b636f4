/*
 * Two districts are written as scene XML and loaded into a running app whose window is drawn after
 * each step. The small one, Near, comes first as a warm-up; Far then comes in through BeginLoading
 * and, after it was unloaded, once more through Load. The private Load times the frames and cleans
 * up after itself, and Measure picks its figures from the list by position, so the two must agree
 * on how many frames follow once a scene stands.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;

namespace Pelmora.Bench;

/// <summary>A district of 400 props comes in while the window goes on being drawn.</summary>
internal static class SceneFigures
{
    private const int Props = 400;
    /// <summary>
    /// Far uses the first 60 meshes and Near the rest, so more than 60 must match the filter: with
    /// none left over, the remainder in District would divide by zero.
    /// </summary>
    private const int Kinds = 60;

    public static void Measure(Report report)
    {
        // A value from outside wins. It must be set before the window opens.
        Environment.SetEnvironmentVariable("SDL_VIDEODRIVER",
            Environment.GetEnvironmentVariable("SDL_VIDEODRIVER") ?? "offscreen");
        using var app = new HeadlessApp(contentFolder: GameFolders.Content);
        using var window = Window.Open("Bench", (1280, 800));
        GameLayers.NameAll();
        var camera = new Node("Camera") { Position = new(0, 3, -14) }.Add<Camera>();
        camera.FieldOfView = 29;
        var models = Assets.Current.NamesOf<Mesh>()
            .Where(name => !name.Contains('-') && name.Split('_')[0] is "Treat" or "Hat" or "Instrument" or "Robot").ToArray();

        // The world around a district has been playing for a while, so code and shaders are compiled.
        app.Write("Near.xml", District(models[Kinds..], 40));
        Load(app, "Near", SceneTree.Current.BeginLoading);
        // None of these mesh names occurs in Near, so the warm-up has not already brought them in.
        app.Write("Far.xml", District(models[..Kinds], Props));
        var frames = Load(app, "Far", SceneTree.Current.BeginLoading);
        report.Add($"{Props} props come in, longest frame", frames.Max(frame => frame.All), "ms");
        report.Add($"{Props} props come in, longest frame, main thread at work", frames.Max(frame => frame.Busy), "ms");
        report.Add($"{Props} props come in, a frame when they stand", frames[^1].All, "ms");
        // The last four frames merely follow the first in which the scene stands, so the sum ends
        // with that first one.
        report.Add($"{Props} props come in, all frames together", frames.SkipLast(4).Sum(frame => frame.All), "ms");
        // The Load before has unloaded Far and its unused assets, so this one doesn't find the
        // scene still standing.
        report.Add($"{Props} props all at once, longest frame",
            Load(app, "Far", SceneTree.Current.Load).Max(frame => frame.All), "ms");
    }

    /// <summary>Gives the milliseconds of each frame, up to the fifth in which the scene stands.</summary>
    private static List<(double All, double Busy)> Load(HeadlessApp app, string name, Func<string, Scene?> load)
    {
        var frames = new List<(double, double)>();
        using var program = Process.GetCurrentProcess();
        // The clocks start before the call, so whatever load does at once counts in the first
        // frame.
        var (start, busy) = (Stopwatch.GetTimestamp(), ProgramFigures.BusySeconds(program));
        var scene = load(name)!;
        // Goes up by one after a frame in which the scene is loaded, so the list ends with five
        // such frames, however many came before.
        for (var standing = 0; standing < 5; standing += scene.IsLoaded ? 1 : 0)
        {
            app.Step();
            // The path is asked for inside the timed part, so what the floor has to do for it
            // shows in these frames.
            if (scene.IsLoaded)
                FloorMap.Current.PathExists(new(-90, 0, -3), new(90, 0, -3));
            Renderer.Current.DrawWindow();
            Renderer.Current.Device!.Finish();
            frames.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, (ProgramFigures.BusySeconds(program) - busy) * 1000));
            (start, busy) = (Stopwatch.GetTimestamp(), ProgramFigures.BusySeconds(program));
        }

        SceneTree.Current.Unload(scene);
        app.Step();
        Assets.Current.UnloadUnused();
        return frames;
    }

    private static string District(string[] models, int props)
    {
        var text = new StringBuilder("""<Scene><Node name="Street"><Floor outline="-100 -4, 100 -4, 100 12, -100 12" />""");
        for (var i = 0; i < props; i++)
        {
            // Props are spread evenly from -100 to 100: 400 of them stand 0.5 apart from -99.75
            // on, 40 stand 5 apart from -97.5 on. The remainder by 11 scatters the depth over 0 to
            // 10 (0, 7, 3, 10, ...), which leaves the line at depth -3 free for the path in Load.
            // The invariant culture keeps the decimal points that the XML needs.
            text.Append(CultureInfo.InvariantCulture, $"""
                <Node name="Prop{i}" position="{(i + 0.5f) * 200 / props - 100} 0 {i * 7 % 11}" layer="EnvObject">
                  <BoxCollider size="1 1 1" /><FloorBlocker size="0.6 1 0.6" />
                  <Node name="Toy" rotation="0 {i * 37 % 360} 0"><Model mesh="{models[i % models.Length]}" /><GroundShadow radius="0.5" /></Node>
                </Node>
                """);
        }

        return text.Append("</Node></Scene>").ToString();
    }
}
