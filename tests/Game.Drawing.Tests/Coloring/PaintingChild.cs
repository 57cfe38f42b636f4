using System.Numerics;
using Pelmora.Coloring;
using Pelmora.Coloring.Library;

namespace Pelmora.Tests.Coloring;

/// <summary>Plays the real screens with one finger.</summary>
internal sealed class PaintingChild : IDisposable
{
    public PaintingChild(string location, params (string Key, string Value)[] details)
    {
        Game = new(640, 400);
        Game.Start(location, details.ToDictionary(detail => detail.Key, detail => detail.Value));
    }

    public HeadlessGame Game { get; }
    public ColoringLocation Table => Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!;
    public BookBrowser_Ctrl Library => (BookBrowser_Ctrl)Managers.DialogManager.GetDialog("BookBrowserDialog")!;
    public string PageInFront => Library.FocusedPage?.ColorPage.Id ?? "";

    public T Find<T>(string dialog) where T : DialogController => (T)Managers.DialogManager.GetDialog(dialog)!;

    public void Reach(string screen)
    {
        Game.Until(() => Launch.IsShowing(screen) && Launch.IsIdle);
        Game.Advance(1);
    }

    /// <summary>Opens the page in the middle of the library, or what the child has made of it.</summary>
    public void OpenPage(string choice = "")
    {
        Game.Tap(0.45f, 0.25f);
        if (choice.Length > 0)
        {
            Reach("ColoringPagePreviewDialog");
            Game.Tap(choice);
        }

        Reach("ColoringHud");
    }

    /// <summary>Taps one after the other, each when it has had time to come.</summary>
    public void Press(params string[] buttons)
    {
        foreach (var button in buttons)
        {
            Game.Advance(1.5f);
            Game.Tap(button);
        }
    }

    public void Draw()
    {
        Game.Drag(0.3f, new Vector2(0.3f, 0.4f), new Vector2(0.5f, 0.5f), new Vector2(0.6f, 0.3f));
        Game.Step(5);
    }

    public void GoBack(string screen)
    {
        Game.Tap("Top/Back");
        Reach(screen);
    }

    /// <summary>The paint on the page, without the page.</summary>
    public byte[] CopyPaint() => ((SurfaceManager)Table.Surface).Coloring.ColoringSurfaceImage!.Texture!.GetPixels();

    public void Dispose() => Game.Dispose();
}
