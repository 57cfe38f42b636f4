/*
 * Drives a headless game of 640 by 400 through the pixel art screens, for tests that each own one
 * and dispose of it. The constructor starts the game and waits for the first screen; Go, Open,
 * OpenMiddlePage and GoBack change screens and end in Reach. Table and Grid read the current
 * location, so they hold only while the coloring table is showing.
 */
using System.Numerics;
using Pelmora.Creations.Pixels;
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.Creations;

/// <summary>Plays the screens of pixel art with one finger.</summary>
internal sealed class PixelChild : IDisposable
{
    public PixelChild(string location = "PixelBrowser")
    {
        Game = new(640, 400);
        Game.Start(location);
        Reach(location);
    }

    public HeadlessGame Game { get; }

    public static PixelColoringLocation Table => Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>()!;
    public static PixelImageData Grid => Table.Surface.Coloring.PixelData!;
    public static IReadOnlyList<ArtWorkSaveInfo> Pieces => Managers.ArtOrganizer.CreatedPixelPages;

    /// <summary>Where the middle of a square is, in shares of the screen.</summary>
    public static Vector2 At(int x, int y)
    {
        // The box is measured from its middle: in a grid 10 wide, square 0 has share 0.05 and lies
        // at -0.45 of the width. Going through the world keeps this right when the page is zoomed
        // or moved.
        var page = Table.Surface.Coloring.ColoringSurfaceRect;
        var share = new Vector2((x + 0.5f) / Grid.Width, (y + 0.5f) / Grid.Height);
        return OnScreen(page.ToWorld(new((share - new Vector2(0.5f)) * page.Box!.Size, 0)));
    }

    public static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToViewport(place).AsVector2();

    public void Reach(string screen)
    {
        Game.Until(() => Launch.IsShowing(screen) && Launch.IsIdle);
        Game.Advance(0.5f);
    }

    public void Go(string location)
    {
        Managers.LocationManager.GoTo(location);
        Reach(location);
    }

    /// <summary>Goes to the table with a page that is written as for <see cref="PixelPictures"/>.</summary>
    public void Open(string page)
    {
        // The callback uses Table, so it has to run when the new location is already the current
        // one.
        Managers.LocationManager.GoTo("PixelColoring", _ =>
        {
            Table.Surface.Coloring.SetData(new(PixelPictures.Draw(page)));
            Table.SetColoringSavePageId(ColoringSerialization.GenerateCreatedPixelId(), false);
        });
        Reach("PixelColoring");
    }

    public void OpenMiddlePage()
    {
        Game.Advance(2.5f);
        Game.Tap(0.5f, 0.5f);
        Reach("PixelColoring");
    }

    public void Touch(int x, int y) => Game.Tap(At(x, y).X, At(x, y).Y);

    public void GoBack(string to)
    {
        Game.Press("Escape");
        Reach(to);
    }

    public void Dispose() => Game.Dispose();
}
