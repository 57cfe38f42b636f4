using System.Globalization;
using System.IO.Compression;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;

namespace Pelmora.SaveTorture;

/// <summary>What a child has made. Like a document, each has a state that is written into all its corners.</summary>
internal sealed class Makings(string folder)
{
    private const int Entries = 50;
    private const int SkinSize = 32;

    private readonly PetSkins _skins = new(Path.GetDirectoryName(new Document(folder, "Skin").File)!);

    private static PetBuilder Pets => Managers.PetBuilder;

    /// <summary>0 when there is nothing, and -1 when the corners differ.</summary>
    public int Read(string name)
    {
        var path = new Document(folder, name).File;
        string[] corners = name switch
        {
            "Pets" => [.. Pets.PetsList.Select(pet => pet.BaseColor)],
            "Skin" => File.Exists(path) ? CornersOf(_skins.Load(Path.GetFileName(path))) : [],
            _ => SafeFile.Read(path, Unpack) ?? [],
        };
        string[] states = [.. corners.Distinct()];
        return states.Length switch { 0 => 0, 1 => int.Parse(states[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture), _ => -1 };
    }

    /// <summary>False when it cannot be saved.</summary>
    public bool Write(string name, int state)
    {
        var text = state.ToString("X6", CultureInfo.InvariantCulture);
        switch (name)
        {
            case "Pets":
                Pets.PetsList.Clear();
                Pets.PetsList.AddRange(Enumerable.Range(0, Entries).Select(i => new PetDefinition { Id = $"Pet {i}", BaseColor = text }));
                return Pets.SaveUserPets();
            case "Skin":
                byte[] pixel = [.. Convert.FromHexString(text), 255];
                var skin = Texture.FromPixels(SkinSize, SkinSize, [.. Enumerable.Repeat(pixel, SkinSize * SkinSize).SelectMany(bytes => bytes)]);
                return _skins.Write(new Document(folder, name).FileName, skin.Pack()).Length > 0;
            default:
                try
                {
                    ColoringSerialization.WriteJsonToDisk(string.Join(' ', Enumerable.Repeat(text, Entries)), new Document(folder, name).File);
                    return true;
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    return false;
                }
        }
    }

    private static string[] CornersOf(Texture? skin) =>
        skin == null ? [] : [skin.GetPixel(0, 0).ToHex()[..6], skin.GetPixel(SkinSize - 1, SkinSize - 1).ToHex()[..6]];

    private static string[] Unpack(byte[] file)
    {
        using var text = new StreamReader(new GZipStream(new MemoryStream(file), CompressionMode.Decompress));
        return text.ReadToEnd().Split(' ') is { Length: Entries } corners ? corners : throw new InvalidDataException("it is not whole");
    }
}
