using System.Diagnostics;
using Pelmora;
using Pelmora.Desktop;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

var startedAt = Stopwatch.GetTimestamp();
SystemMemory.KeepLargeBlocksApart();
if (CommandLine.Parse(args) is not { } line)
{
    Console.Error.WriteLine(CommandLine.Usage);
    return 2;
}

try
{
    using var only = OnlyGame.Claim(line.DataFolder, line.Link);
    if (only == null)
        return 0;

    using var log = new LogFile(line.DataFolder);
    using var app = new App(Launch.Settings(line.DataFolder) with { AdminCode = line.AdminCode });
    // Both take their time, and neither needs the other.
    var preparing = Task.Run(Launch.Prepare);
    using var window = Window.Open("Pelmora", line.Size, line.IsFullScreen);
    // Something friendly to look at, long before anything is loaded.
    window.Fill(top: Color.Hex("6BBDFF"), bottom: Color.Hex("E6F7FF"));
    Log.Message($"Pelmora {app.Settings.Version}, {Device.Current.OperatingSystem}, {Renderer.Current.Device?.Name}");
    preparing.GetAwaiter().GetResult();
    if (Assets.Current.Find<Texture>("ProgramIcon") is { } icon)
        window.SetIcon(icon);
    app.Clock.FollowsComputer = true;
    app.Clock.TimeZone = TimeZoneInfo.Local;
    app.Get<SoundDevice>().Open();
    Lifecycle.Current.LaunchLink = line.Link;
    Launch.Begin(line.Location);
#if DEBUG
    using var reload = HotReload.Begin();
#endif
    if (new FrameLoop(window, only, startedAt).Run())
        return 0;
    Window.Explain("Pelmora",
        $"Something is broken, so the game has to close. What it was stands in {Path.Combine(line.DataFolder, "game-log.txt")}.");
    return 1;
}
catch (Exception exception) when (exception is GraphicsUnavailableException or InvalidDataException or IOException
    or UnauthorizedAccessException)
{
    Window.Explain("Pelmora", exception.Message);
    return 1;
}
