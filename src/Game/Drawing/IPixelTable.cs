namespace Pelmora.Drawing;

/// <summary>The location in which a child colours squares, as those see it who bring it a page.</summary>
public interface IPixelTable
{
    /// <param name="begun">a piece that was made from the page, to go on with</param>
    void SetPixelData(PixelPage page, ArtWorkSaveInfo? begun = null);
    void SetColoringSavePageId(string id, bool needsLoad);
}
