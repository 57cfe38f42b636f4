/*
 * Picks one of two modes by the shape of the arguments: a wild search over seeds and locations, or
 * the play of one script into an output folder. WildSearch prints its findings itself, while
 * ScriptPlayer signals a failed line by a ScriptException, which is printed here. The exit code is
 * 0 after a play that ran through or a finished search, 1 for a failed script and 2 for arguments
 * that fit neither mode.
 */
using Pelmora.SnapshotPlayer;

const string Usage = """
    snapshot SCRIPT OUTDIR      plays the game by a script, one command a line; # begins a comment
      data DIR                  data folder; without it, a new one
      size W H                  of the window, 1280 800 at first
      seed N, clock TIME        for chance and date, such as 2026-03-01T10:00
      camera PHOTO              what a webcam sees; the child is asked first whether it may
      guided                    tutorials run and quests are offered, as for a child; without it, none is
      start [LOCATION [KEY=VALUE ...]]
      close                     the window, as a family does; where a question comes first, answer it and close again.
                                With data, the next start goes on from there
      go LOCATION
      look X Y [Z]              puts the camera of the world or a habitat there, and waits for the district
      show DIALOG [CANVAS]
      tutorials                 those of the first day count as seen
      quests                    they are offered from the next visit to the world on; wants the tutorials seen
      pets COUNT                so many own ones and the companions, from the next location on
      dust AMOUNT               for the reward meter; 100 fill it
      wait SECONDS
      until LOCATION|DIALOG|node NAME|idle [SECONDS]
      tap X Y, tap "NODE"       places are 0 to 1, from the lower left
      drag X Y X Y ... [SECONDS]
      pinch X Y FACTOR, twist X Y DEGREES
      wild SEED SECONDS         a child touches everything here, then looks for the way out up to the title
      key NAME, type TEXT
      shot NAME                 a picture; with .jpg, a small file
      sound NAME                what was heard since the last time; with .wav, how it sounded
      tree NAME, log NAME       all nodes; the log
    snapshot wild SECONDS FIRSTSEED LASTSEED [LOCATION ...]
      lets children who touch everything play in these locations, or in all, and tells what broke
    """;

// At least four arguments are needed here; further ones are locations, and an empty list stands
// for all of them.
if (args is ["wild", var seconds, var firstSeed, var lastSeed, .. var locations])
{
    WildSearch.Play(int.Parse(seconds), int.Parse(firstSeed), int.Parse(lastSeed), locations);
    // What broke is told in the printed text, not by the exit code.
    return 0;
}

if (args is not [var script, var outputFolder] || !File.Exists(script))
{
    // Two arguments mean that the script was not found, so it is named; any other count gets the
    // usage.
    Console.Error.WriteLine(args is [var missing, _] ? $"There is no script '{missing}'." : Usage);
    return 2;
}

try
{
    ScriptPlayer.Play(File.ReadAllLines(script), outputFolder);
    return 0;
}
catch (ScriptException exception)
{
    Console.Error.WriteLine($"{script}, {exception.Message}");
    return 1;
}
