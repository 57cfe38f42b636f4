namespace Pelmora.Content;

/// <summary>
/// Looks through the content for names that mean nothing, and for all else that makes no sense, without playing anything.
/// </summary>
public static class GameCheck
{
    /// <summary>What is wrong is logged with file and line. The data files have to be loaded.</summary>
    /// <inheritdoc cref="ContentCheck.OpenAll"/>
    public static int Run(Predicate<string>? isWanted = null)
    {
        foreach (var (type, asset) in DataHub.All)
        {
            if (Assets.Current.Find<TextAsset>(asset.Name) is { } file && isWanted?.Invoke(file.Source) != false)
                DataCheck.Check(file, type);
        }

        return ContentCheck.OpenAll(isWanted);
    }
}
