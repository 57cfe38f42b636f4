using Pelmora.SaveTorture;

// Kills the game again and again while it saves, damages its files, and looks whether anything is lost.
//
//     dotnet run --project tools/SaveTorture            a thousand lives
//     dotnet run --project tools/SaveTorture -- 50      as many as you like

if (args is ["live", var folder])
{
    new Victim(folder).Live();
    return 0;
}

var lives = args.Length > 0 ? int.Parse(args[0]) : 1000;
var complaints = await Torturer.Run(lives, Console.WriteLine);
Console.WriteLine(complaints.Count == 0
    ? $"{lives} lives, and nothing was lost."
    : $"{lives} lives, and {complaints.Count} complaints:\n{string.Join('\n', complaints)}");
return complaints.Count == 0 ? 0 : 1;
