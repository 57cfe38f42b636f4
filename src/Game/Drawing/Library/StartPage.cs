namespace Pelmora.Drawing.Library;

/// <summary>
/// The page that a library should open at, as the stores of locations say it: one that some activity asks for, or else the one
/// that the child was at last.
/// </summary>
internal static class StartPage
{
    /// <summary>Empty when nobody asks. Who asks, asks for once.</summary>
    public static string TakeAsked(SaveFile store) => store.Take(DestinationKey.SelectedPageOverride);
    public static string LastPage(SaveFile store) => store.Get(DestinationKey.SelectedPage);
    public static string LastBook(SaveFile store) => store.Get(DestinationKey.SelectedBook);

    /// <summary>Takes the default when there is no page, and tells the log.</summary>
    public static string Or(string page, string defaultPage)
    {
        if (page.Length > 0)
            return page;
        Log.Message("No starting Page is set. Using the default Page.");
        return defaultPage;
    }

    /// <inheritdoc cref="Or(string, string)"/>
    public static (string Page, string Book) Or(string page, string book, string defaultPage, string defaultBook)
    {
        (page, book) = (Or(page, defaultPage), page.Length > 0 ? book : defaultBook);
        Log.Message($"SetUp Dialog - Last Page: {page} , Last Book: {book}");
        return (page, book);
    }
}
