using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Testing;

/// <summary>Pages of squares from text, and back.</summary>
public static class PixelPictures
{
    private static readonly Dictionary<char, Color> Colors = new()
    {
        ['.'] = Color.Clear, ['#'] = Color.Black, ['r'] = new(1, 0, 0), ['g'] = new(0, 1, 0),
        ['R'] = new(1, 0, 0, 0.6f), ['w'] = Color.White,
    };

    /// <summary>
    /// Rows from the top, with blanks between them: '.' is empty, '#' outline, a letter a region, and 'R' the shade of 'r'.
    /// </summary>
    public static Texture Draw(string text)
    {
        var rows = text.Split(' ');
        var picture = Texture.Create(rows[0].Length, rows.Length);
        for (var y = 0; y < rows.Length; y++)
        {
            for (var x = 0; x < rows[y].Length; x++)
                picture.SetPixel(x, rows.Length - 1 - y, Colors[rows[y][x]]);
        }

        return picture;
    }

    /// <summary>In the same way, with 'x' for what the child has coloured and '-' for what is blank.</summary>
    public static string Tell(PixelImageData grid) =>
        string.Join(' ', Enumerable.Range(0, grid.Height).Reverse().Select(y => string.Concat(
            grid.Pixels.Select(column => column[y] switch
            {
                { DoPrint: false } => '.',
                { CanColor: false } => '#',
                { BaseColor.A: > 0 } => 'x',
                _ => '-',
            }))));

    /// <summary>Puts a piece among the saved ones, as a visit to the table would.</summary>
    public static string Keep(Texture picture)
    {
        var id = ColoringSerialization.GenerateCreatedPixelId();
        var (file, thumbnail) = (ColoringSerialization.GetColoringSavePath(id), ColoringSerialization.GetThumbnailPath(id));
        ColoringSerialization.WriteJsonToDisk("""{"Strokes":[]}""", file);
        File.WriteAllBytes(thumbnail, picture.EncodePng());
        Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, file, thumbnail);
        return id;
    }
}
