namespace Pelmora.Drawing;

/// <summary>The location in which a child colours squares, as those see it who bring it a page.</summary>
public interface IPixelTable
{
    void SetPixelData(PixelPage page);
}
