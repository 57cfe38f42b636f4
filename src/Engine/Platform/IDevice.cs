namespace Pelmora.Engine.Platform;

/// <summary>What the game may know of the computer it runs on, and ask of it.</summary>
public interface IDevice
{
    /// <summary>Stays the same for one data folder, and says nothing about the computer or its owner.</summary>
    string Id { get; }

    /// <summary>What its owner calls it.</summary>
    string Name { get; }
    string Model { get; }
    string OperatingSystem { get; }
    int MemoryMegabytes { get; }

    /// <summary>How new the system of a phone is; none on any other computer.</summary>
    int? ApiLevel { get; }

    /// <summary>The preferred language with its country, such as "en_GB", or "en" alone.</summary>
    string Language { get; }

    /// <summary>Connected to some network; whether a certain host answers is another question.</summary>
    bool IsOnline { get; }

    /// <summary>Where the owner keeps pictures; it may not exist yet.</summary>
    string PicturesFolder { get; }

    /// <summary>The text that was copied last, here or in another program.</summary>
    string Clipboard { get; set; }

    /// <summary>Opens a web page or a letter outside the game. Anything but http, https and mailto is refused.</summary>
    bool OpenAddress(string address);

    /// <summary>Shows a file or folder in the computer's own file window.</summary>
    bool Reveal(string path);

    void Vibrate();
}
