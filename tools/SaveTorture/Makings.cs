/*
 * Keeps numbered states in the pets, pictures, settings, reminders and secrets of one game folder,
 * and reads them back. Write turns a state into six hexadecimal digits and spreads them over many
 * entries or a whole picture; Read collects the entries, and a single distinct value becomes the
 * number again. Both choose by document name, and a name without a case of its own is taken for a
 * drawing. The constructor has to come first, because it sets up the static managers for photos
 * and pets that both methods go through.
 */
using System.Globalization;
using System.IO.Compression;
using System.Text;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Testing;

namespace Pelmora.SaveTorture;

/// <summary>
/// All that is no save: what a child has made, and what the game remembers. Like a save, each has a state that is written into
/// all its corners.
/// </summary>
internal sealed class Makings
{
    /// <summary>
    /// PictureOf fills this many pixels each way and CornersOf looks at the first and last of them,
    /// 0 and 31, so both must use the same size.
    /// </summary>
    private const int PictureSize = 32;

    /// <summary>
    /// Their number is also the test of wholeness: Repeated writes a state 50 times, and Unpack
    /// refuses any other count.
    /// </summary>
    private static readonly string[] Corners = [.. Enumerable.Range(0, 50).Select(i => $"Corner {i}")];
    /// <summary>
    /// Lies so far ahead that no reminder falls due while the trials run.
    /// </summary>
    private static readonly DateTime FarAway = new(2999, 1, 1);

    private readonly string _folder;
    private readonly PetSkins _skins;
    private readonly DefaultSerializer _reminders;

    public Makings(string folder, SavingGame game)
    {
        _folder = folder;
        _skins = new(Path.GetDirectoryName(FileOf("Skin"))!);
        _reminders = new(FileOf("Reminders"));
        // The settings are in place before the initialization of the photos is played below.
        Photos.MediaSettings = [.. Enum.GetValues<MediaType>().Select(type => new MediaTypeSetting
        {
            Type = type,
            Folder = $"Photos/{type}/",
            DataFilename = "Photos.txt",
        })];
        game.Play(Photos.RunInitialization());
        game.Play(Pets.RunInitialization());
    }

    private static PetBuilder Pets => Managers.PetBuilder;
    private static MediaOrganizer Photos => Managers.MediaOrganizer;

    /// <summary>0 when there is nothing, and -1 when the corners differ.</summary>
    public int Read(string name)
    {
        // Each arm gives whatever entries it finds, and nothing found gives an empty array, so a
        // document that is missing reads as 0 and not as an error.
        string[] corners = name switch
        {
            "Pets" => [.. Pets.PetsList.Select(pet => pet.BaseColor)],
            "Habitat" => [.. Data.LoadData<HabitatSaveData>("", FileOf(name))?.Objects.Select(toy => toy.StateData) ?? []],
            "Skin" => CornersOf(_skins.Load(FileNameOf(name))),
            "Photo" => CornersOf(LatestPhoto()),
            "Preferences" => [.. Corners.Select(corner => Preferences.Current.Get(corner)).Where(state => state.Length > 0)],
            "Reminders" =>
            [.. _reminders.Deserialize(new AndroidNotificationsPlatform())?.Select(reminder => reminder.Title ?? "") ?? []],
            "Secrets" => CredentialStore.Current.Find(name)?.Split(' ') ?? [],
            _ => ReadListed(FileOf(name)) ?? [],
        };
        // Fifty times "000011" leaves one state, 17. A mixture of "000011" and "000012" leaves
        // two, which means that old and new were blended, and gives -1.
        string[] states = [.. corners.Distinct()];
        return states.Length switch
        {
            0 => 0,
            1 => int.Parse(states[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture),
            _ => -1,
        };
    }

    /// <param name="finished">hears whether it is saved</param>
    public void Write(string name, int state, Action<bool> finished)
    {
        // State 18 becomes "000012", which is also a colour with blue at 18. Above FFFFFF there
        // would be seven digits, and Convert.FromHexString in PictureOf throws on an odd number.
        var text = state.ToString("X6", CultureInfo.InvariantCulture);
        switch (name)
        {
            case "Pets":
                Pets.PetsList.Clear();
                Pets.PetsList.AddRange(Corners.Select(corner => new PetDefinition { Id = corner, BaseColor = text }));
                finished(Pets.SaveUserPets());
                break;
            case "Habitat":
                var toys =
                    new HabitatSaveData { Objects = [.. Corners.Select(
                        corner => new HabitatObjectData { Prefab = corner, StateData = text })] };
                // Here the callback is handed on to the writer, while the other cases call it
                // before Write returns. A caller must therefore wait for it.
                Data.WriteDataAsync(toys, "", FileOf(name), binary: false, finished.Invoke);
                break;
            case "Skin":
                finished(_skins.Write(FileNameOf(name), PictureOf(text).Pack()).Length > 0);
                break;
            case "Photo":
                finished(Photos.SaveMedia(MediaType.PetPortrait, PictureOf(text), keepsTransparency: true, 90,
                    Path.GetFileNameWithoutExtension(FileNameOf(name))));
                break;
            case "Preferences":
                foreach (var corner in Corners)
                    Preferences.Current.Set(corner, text);
                // It writes what has changed, as at the end of each frame, and tells only the log how that went.
                Preferences.Current.Dispose();
                // Nothing to peek at gives null, which counts as not saved.
                finished(SafeFile.Peek(FileOf(name), Encoding.UTF8.GetString)?.Contains(text, StringComparison.Ordinal) == true);
                break;
            case "Reminders":
                PendingNotification[] reminders =
                    [.. Corners.Select(
                        _ => new PendingNotification(new AndroidGameNotification { Title = text, DeliveryTime = FarAway }))];
                finished(Succeeds(() => _reminders.Serialize(reminders)));
                break;
            case "Secrets":
                // Only another store can tell what is in the file.
                CredentialStore.Current.Set(name, Repeated(text));
                finished(new CredentialStore().Find(name) == Repeated(text));
                break;
            default:
                finished(Succeeds(() => ColoringSerialization.WriteJsonToDisk(Repeated(text), FileOf(name))));
                break;
        }
    }

    /// <summary>A child only finds a drawing that is listed.</summary>
    private static string[]? ReadListed(string drawing)
    {
        // A drawing that is not in the list gives null, which Read takes for 0, however whole its
        // file is.
        var listed = new List<string>();
        ColoringSerialization.GetFreeDrawFiles(listed);
        var corners = SafeFile.ReadOrCopy(drawing, Unpack);
        return listed.Contains(drawing) ? corners : null;
    }

    private static Texture? LatestPhoto()
    {
        Texture? latest = null;
        // The callback has to have run by the time Run returns, since the local is handed back at
        // once; without a photo it stays null and reads as 0.
        Photos.Run(Photos.LoadMedia(
            MediaType.PetPortrait, oldestFirst: false, limit: 1, default, default,
            photos => latest = photos.FirstOrDefault()?.Media.Texture));
        return latest;
    }

    private static Texture PictureOf(string color)
    {
        // "000012" becomes the bytes 0, 0, 18 and an opaque 255, repeated for all 1024 pixels.
        byte[] pixel = [.. Convert.FromHexString(color), 255];
        return Texture.FromPixels(PictureSize, PictureSize,
            [.. Enumerable.Repeat(pixel, PictureSize * PictureSize).SelectMany(bytes => bytes)]);
    }

    /// <summary>
    /// Two opposite pixels stand for the whole picture, so one that is only partly there shows as
    /// two states. Whatever follows the six colour digits is cut off.
    /// </summary>
    private static string[] CornersOf(Texture? picture) =>
        picture == null
            ? []
            : [picture.GetPixel(0, 0).ToHex()[..6], picture.GetPixel(PictureSize - 1, PictureSize - 1).ToHex()[..6]];

    private static string Repeated(string text) => string.Join(' ', Enumerable.Repeat(text, Corners.Length));

    /// <summary>
    /// Throwing is how it tells SafeFile.ReadOrCopy that these bytes will not do. Even an empty
    /// text splits into one corner, not 50, and is refused.
    /// </summary>
    private static string[] Unpack(byte[] file)
    {
        using var text = new StreamReader(new GZipStream(new MemoryStream(file), CompressionMode.Decompress));
        return text.ReadToEnd().Split(' ') is var corners && corners.Length == Corners.Length
            ? corners
            : throw new InvalidDataException("it is not whole");
    }

    /// <summary>
    /// Turns the two exceptions that a hindered file brings into a failed save; any other passes
    /// through to the caller.
    /// </summary>
    private static bool Succeeds(Action write)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private string FileOf(string name) => new Document(_folder, name).File;
    private string FileNameOf(string name) => Path.GetFileName(FileOf(name));
}
