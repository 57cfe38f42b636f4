using System.ComponentModel;
using System.Diagnostics;

namespace Pelmora.Tests.Desktop;

/// <summary>The program itself, in a window on a screen that nobody sees.</summary>
public sealed class ProgramTests
{
    /// <summary>As it is built, and where there is one, as players get it.</summary>
    private static IEnumerable<TestCaseData> Programs
    {
        get
        {
            yield return new TestCaseData(Path.Combine(AppContext.BaseDirectory, "pelmora"))
                .SetName("The built program comes to the title and closes");
            if (Environment.GetEnvironmentVariable("PELMORA_PUBLISHED") is { } published)
                yield return new TestCaseData(published).SetName("So does the published one");
        }
    }

    [TestCaseSource(nameof(Programs))]
    public void ComesToTheTitleAndCloses(string program)
    {
        using var screen = OpenScreen();
        var data = Directory.CreateTempSubdirectory("pelmora-program-").FullName;
        using var game = new Process
        {
            StartInfo = new(program, ["--data", data]) { RedirectStandardOutput = true, RedirectStandardError = true },
        };
        game.StartInfo.Environment["DISPLAY"] = ":" + screen.StandardOutput.ReadLine();
        game.StartInfo.Environment["SDL_VIDEODRIVER"] = "x11";
        game.StartInfo.Environment["SDL_AUDIODRIVER"] = "dummy";
        game.Start();
        // A program that hangs, or asks something that nobody answers, would hold up all tests.
        using var limit = new Timer(_ => game.Kill(), null, TimeSpan.FromMinutes(3), Timeout.InfiniteTimeSpan);
        try
        {
            var complaints = game.StandardError.ReadToEndAsync();
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (line == "Ready to play.")
                    Process.Start("sh", ["-c", $"kill {game.Id}"]).Dispose();
            }

            game.WaitForExit();
            Assert.That(game.ExitCode, Is.Zero, complaints.Result);
            // The graphics driver may have its own complaints, but not in the game's log.
            var log = File.ReadAllLines(Path.Combine(data, "game-log.txt"));
            Assert.That(log, Has.Some.EndsWith("Ready to play."));
            Assert.That(log, Has.None.Match(@"^\S+ Error "));
        }
        finally
        {
            game.Kill();
            game.WaitForExit();
            // The next one may get the same number.
            screen.Kill();
            screen.WaitForExit();
            Directory.Delete(data, true);
        }
    }

    /// <summary>
    /// It tells its number when it can be used. The game leaves it for a moment as it starts, and it must not begin anew then.
    /// </summary>
    private static Process OpenScreen()
    {
        try
        {
            return Process.Start(new ProcessStartInfo("Xvfb",
                ["-displayfd", "1", "-screen", "0", "1280x800x24", "-nolisten", "tcp", "-noreset"])
                { RedirectStandardOutput = true })!;
        }
        catch (Win32Exception)
        {
            Assert.Ignore("Xvfb, the virtual screen, is not installed.");
            throw;
        }
    }
}
