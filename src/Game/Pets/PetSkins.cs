using Pelmora.Engine.Files;

namespace Pelmora.Pets;

/// <summary>
/// The drawings that pets wear, each in a file of its own. Of a path in a pet's record only the file name counts.
/// </summary>
public sealed class PetSkins(string folder)
{
    public string Folder => folder;

    /// <summary>None for a pet without a drawing, and for a drawing that is lost or damaged, which the log tells.</summary>
    public Texture? Load(string name)
    {
        if (PathOf(name) is not { } path)
            return null;
        var isThere = File.Exists(path);
        var skin = SafeFile.ReadOrCopy(path, Read);
        if (skin == null)
            Log.Error(isThere ? $"Error reading Pet Texture file! {path}" : $"Pet Texture file does not exist! {path}");

        // The drawing goes around the pet, and on its back it comes towards itself from both sides.
        skin?.Wrap = Wrap.Mirror;
        skin?.StaysOnCard = true;
        return skin;

        // The file must be whole, but a street full of pets has no room for all their pixels.
        Texture Read(byte[] bytes) => Texture.Decode(bytes) != null
            ? Texture.Read(new("picture", Path.GetFileName(path), path, bytes))
            : throw new InvalidDataException("it is no picture");
    }

    /// <summary>Keeps a drawing as the skin of a pet and gives its name there; empty when there is no drawing.</summary>
    public string Keep(string drawingPath, string petId)
    {
        var name = petId + "_Tex";
        var path = SafeFile.PathOf(folder, name);
        try
        {
            if (SafeFile.Read(drawingPath, bytes => bytes) is not { } drawing)
                return "";
            SafeFile.Write(path, drawing, holds: true);
            return name;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The drawing of pet {petId} is not saved: {exception.Message}");
            return SafeFile.Holds(path) ? name : "";
        }
    }

    /// <summary>Writes a PNG anew in the form that loads quickly and gives its new name; empty when it cannot be read.</summary>
    public string Pack(string png)
    {
        if (Load(png) is not { } skin)
            return "";
        return Write(Path.GetFileNameWithoutExtension(png), skin.Pack());
    }

    /// <summary>Writes the skin that came with the game for this pet, and gives its name; empty when there is none.</summary>
    public string CopyPackaged(string petId) =>
        Assets.Current.Find<Texture>(petId + "_Tex") is { } skin ? Write(petId + "_Tex.png", skin.EncodePng()) : "";

    public void Delete(string name)
    {
        if (PathOf(name) is { } path)
            SafeFile.Delete(path);
    }

    /// <summary>Gives the name back; empty when the file cannot be written.</summary>
    public string Write(string name, byte[] skin)
    {
        try
        {
            SafeFile.Write(SafeFile.PathOf(folder, name), skin);
            return name;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Pet Texture file {name} cannot be written: {exception.Message}");
            return "";
        }
    }

    private string? PathOf(string name) => Path.GetFileName(name) is { Length: > 0 } file ? Path.Combine(folder, file) : null;
}
