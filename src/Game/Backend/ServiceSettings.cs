using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Backend;

/// <summary>Which outside services the game uses, and where they are. Without the file it uses none.</summary>
public sealed class ServiceSettings
{
    public const string FileName = "services.json";

    public CloudSettings DevelopmentCloud = new();
    public CloudSettings ProductionCloud = new();
    public GoogleSignInSettings GoogleSignIn = new();
    public HostedBackendSettings HostedBackend = new();
    public LinkSettings Links = new();

    /// <summary>
    /// Read on first use, from the data folder, else from beside the program. Tests set it before the game starts.
    /// </summary>
    public static ServiceSettings Current
    {
        get => App.Current.Get<Chosen>().Settings ??= Read();
        set => App.Current.Get<Chosen>().Settings = value;
    }

    /// <summary>The cloud of this kind of build.</summary>
    public CloudSettings Cloud => App.Current.Settings.IsDevelopment ? DevelopmentCloud : ProductionCloud;

    private static ServiceSettings Read()
    {
        string[] folders = [App.Current.Settings.DataFolder, AppContext.BaseDirectory];
        if (folders.Select(folder => Path.Combine(folder, FileName)).FirstOrDefault(File.Exists) is not { } path)
            return new();

        try
        {
            return RecordJson.ReadWhole<ServiceSettings>(File.ReadAllBytes(path));
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path}: {exception.Message} No outside service is used.");
            return new();
        }
    }

    private sealed class Chosen
    {
        public ServiceSettings? Settings { get; set; }
    }
}

/// <summary>The maker's own cloud. Addresses have no slash at their end.</summary>
public sealed class CloudSettings
{
    public string Host = "";
    public string ApiKey = "";

    /// <summary>The web site where grown-ups look after their account.</summary>
    public string AccountSite = "";

    /// <summary>It gets passwords, so an address that would let others read them switches it off.</summary>
    public bool IsSetUp => WebAddress.KeepsSecrets(Host);
}

/// <summary>Signing in through the browser.</summary>
public sealed class GoogleSignInSettings
{
    public string ClientId = "";

    /// <summary>The provider gives desktop programs one, although they cannot keep it secret.</summary>
    public string ClientSecret = "";
    public string Authority = "https://accounts.google.com";

    public bool IsSetUp => ClientId.Length > 0;
}

/// <summary>The hosted backend. The key switches it on; a service whose own values are missing stays off.</summary>
public sealed class HostedBackendSettings
{
    public string ApiKey = "";
    public string SignInAddress = "https://identitytoolkit.googleapis.com";
    public string TokenAddress = "https://securetoken.googleapis.com";

    public string DatabaseAddress = "";
    public string FunctionsAddress = "";

    public string ProjectId = "";
    public string AppId = "";
    public string RemoteConfigAddress = "https://firebaseremoteconfig.googleapis.com";

    public string EventsSecret = "";
    public string EventsAddress = "https://www.google-analytics.com";

    public bool IsSetUp => ApiKey.Length > 0;
}

/// <summary>Pages that open in the browser.</summary>
public sealed class LinkSettings
{
    /// <summary>The store's page for the details of an app, without its query.</summary>
    public string StoreAddress = "";
    public string StoreId = "";
    public string PrivacyPolicy = "";
    public string Terms = "";

    /// <summary>Questions and answers on the web.</summary>
    public string Questions = "";

    /// <summary>What grown-ups are asked about the game.</summary>
    public string Survey = "";

    /// <summary>Where grown-ups can write to when the game cannot send their letter.</summary>
    public string SupportEmail = "";

    /// <summary>The folder on the web with films that are not in the game. It ends with a slash.</summary>
    public string Videos = "";

    /// <summary>The game's own page in the store; empty when there is none.</summary>
    public string StorePage => StoreAddress.Length > 0 ? $"{StoreAddress}?id={Uri.EscapeDataString(StoreId)}" : "";
}
