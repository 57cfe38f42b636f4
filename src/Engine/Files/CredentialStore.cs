using System.Security.Cryptography;
using System.Text.Json;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// Secrets that only the person at this computer may read, such as a session's tokens. They lie encrypted in a folder that
/// is open to their owner alone. Windows guards the key; elsewhere it lies beside them, which keeps out other people, but
/// not other programs of the same person.
/// </summary>
public sealed class CredentialStore
{
    private const int KeyLength = 32;
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    private readonly string _path;
    private readonly byte[] _key;
    private readonly Dictionary<string, string> _secrets;

    /// <summary>What is written with a key that is not kept could never be read again.</summary>
    private readonly bool _isKeyKept;

    public CredentialStore()
    {
        var folder = Path.Combine(App.Current.Settings.DataFolder, "Credentials");
        (_path, var keyPath) = (Path.Combine(folder, "Secrets"), Path.Combine(folder, "Key"));
        CloseToOthers(folder);
        if (SafeFile.ReadOrCopy(keyPath, OpenKey) is { } known)
        {
            (_key, _isKeyKept) = (known, true);
            _secrets = SafeFile.ReadOrCopy(_path, Decrypt) ?? [];
            return;
        }

        (_key, _secrets) = (RandomNumberGenerator.GetBytes(KeyLength), []);
        _isKeyKept = Succeeds(keyPath, () =>
            SafeFile.Write(keyPath, OperatingSystem.IsWindows() ? WindowsProtection.Protect(_key) : _key));
    }

    public static CredentialStore Current => App.Current.Get<CredentialStore>();

    /// <summary>The secret of that name, or none.</summary>
    public string? Find(string name) => _secrets.GetValueOrDefault(name);

    public void Set(string name, string secret)
    {
        _secrets[name] = secret;
        Write();
    }

    public void Delete(string name)
    {
        if (_secrets.Remove(name))
            Write();
    }

    /// <summary>Makes the folder when it is missing. A folder that was copied or unpacked may be open to everybody.</summary>
    private static void CloseToOthers(string folder)
    {
        if (OperatingSystem.IsWindows())
            return;
        try
        {
            Directory.CreateDirectory(folder, OwnerOnly);
            if (File.GetUnixFileMode(folder) != OwnerOnly)
                File.SetUnixFileMode(folder, OwnerOnly);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{folder} cannot be closed to other people: {exception.Message}");
        }
    }

    private static byte[] OpenKey(byte[] stored)
    {
        var key = OperatingSystem.IsWindows() ? WindowsProtection.Unprotect(stored) : stored;
        return key.Length == KeyLength ? key : throw new InvalidDataException("no key");
    }

    private static bool Succeeds(string path, Action write)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path}: {exception.Message} Secrets are only kept until the game ends.");
            return false;
        }
    }

    private void Write()
    {
        if (_isKeyKept)
            Succeeds(_path, () => SafeFile.Write(_path, Encrypt()));
    }

    /// <summary>A new random start, the seal, then the encrypted text.</summary>
    private byte[] Encrypt()
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(_secrets);
        var (startLength, sealLength) = (AesGcm.NonceByteSizes.MaxSize, AesGcm.TagByteSizes.MaxSize);
        var file = new byte[startLength + sealLength + text.Length];
        var start = file.AsSpan(0, startLength);
        RandomNumberGenerator.Fill(start);
        using var cipher = new AesGcm(_key, sealLength);
        cipher.Encrypt(start, text, file.AsSpan(startLength + sealLength), file.AsSpan(startLength, sealLength));
        return file;
    }

    private Dictionary<string, string> Decrypt(byte[] file)
    {
        var (startLength, sealLength) = (AesGcm.NonceByteSizes.MaxSize, AesGcm.TagByteSizes.MaxSize);
        if (file.Length < startLength + sealLength)
            throw new InvalidDataException("cut off");

        var text = new byte[file.Length - startLength - sealLength];
        using var cipher = new AesGcm(_key, sealLength);
        try
        {
            cipher.Decrypt(file.AsSpan(0, startLength), file.AsSpan(startLength + sealLength),
                file.AsSpan(startLength, sealLength), text);
        }
        catch (AuthenticationTagMismatchException)
        {
            throw new InvalidDataException("changed by others, or of another key");
        }

        return JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [];
    }
}
