/*
 * Runs the sound device against a private PulseAudio server and checks that it copes with
 * loudspeakers that appear and vanish. StartServer points SDL at a socket in a temporary folder
 * and starts the server there; StopServer ends it and takes the settings back. Start gives each
 * helper program the same server address, and Run also waits for the program to end.
 */
using System.ComponentModel;
using System.Diagnostics;
using Pelmora.Engine.Audio;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Tests.Audio;

/// <summary>With a sound server of its own.</summary>
[Platform("Linux")]
public sealed class SoundServerTests
{
    private string _folder = null!;

    [SetUp]
    public void StartServer()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-sound-").FullName;
        // Wherever tests are not to be heard, this names a driver.
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, ""u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        // The library that speaks to the server only looks where native code does.
        SDL_setenv_unsafe("PULSE_SERVER", $"unix:{_folder}/server", 1);
        try
        {
            // -n leaves out the default setup, so the server has only the module named here. As a
            // daemon it lives on while the starting process ends, which lets Run return, and the
            // idle time of -1 keeps it from quitting without clients.
            Run("pulseaudio", "-n", "--daemonize=yes", "--exit-idle-time=-1",
                $"--load=module-native-protocol-unix socket={_folder}/server");
        }
        catch (Win32Exception)
        {
            Assert.Ignore("pulseaudio is not installed.");
        }
    }

    [TearDown]
    public void StopServer()
    {
        // There is no socket if the server never started, for example where the program is not
        // installed. It has to quit before its folder is deleted below.
        if (File.Exists($"{_folder}/server"))
            Run("pactl", "exit");
        SDL_unsetenv_unsafe("PULSE_SERVER");
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        Directory.Delete(_folder, true);
    }

    [Test]
    public void LoudspeakersMayComeAndGo()
    {
        using var app = new HeadlessApp();
        Assert.That(app.App.Get<SoundDevice>().Open());
        // Waits until the device is really drawing sound, so that there is a stream to be moved
        // about.
        SpinWait.SpinUntil(() => Mixer.Current.Seconds > 0.1);

        // Listening begins before the first module is loaded, as only events from then on are
        // reported.
        using var news = Start("pactl", "subscribe");
        for (var times = 0; times < 2; times++)
        {
            Run("pactl", "load-module", "module-null-sink");
            // A sink-input is a playing stream: a new one means the engine has found the
            // loudspeaker, and its removal below that it has let go. The second round shows that
            // it finds its way back.
            WaitFor("'new' on sink-input");
            Run("pactl", "unload-module", "module-null-sink");
            WaitFor("'remove' on sink-input");
        }

        // The subscription runs on without end, and disposing a Process does not stop it.
        news.Kill();

        void WaitFor(string text)
        {
            while (news.StandardOutput.ReadLine() is { } line && !line.Contains(text, StringComparison.Ordinal))
            {
            }
        }
    }

    private Process Start(string program, params string[] words)
    {
        // Output is redirected so that WaitFor can read the events. The runtime path keeps this
        // server's own files in the folder, apart from those of a server the user may be running.
        var start = new ProcessStartInfo(program, words) { RedirectStandardOutput = true, RedirectStandardError = true };
        (start.Environment["PULSE_SERVER"], start.Environment["PULSE_RUNTIME_PATH"]) = ($"unix:{_folder}/server", _folder);
        return Process.Start(start)!;
    }

    private void Run(string program, params string[] words)
    {
        using var process = Start(program, words);
        process.WaitForExit();
    }
}
