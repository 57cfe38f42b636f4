using System.Reflection;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;

namespace Pelmora.Testing;

/// <summary>
/// The real engine, drawing without a screen. Looking costs time, so only tests that judge pixels use it; without a
/// driver they fail and say what to install.
/// </summary>
public class DrawingApp : HeadlessApp
{
    // Making a context and compiling shaders takes longer than most tests.
    private static readonly Lazy<GraphicsDevice> Shared = new(GraphicsDevice.CreateOffscreen);

    public DrawingApp(int width = 160, int height = 100, string contentFolder = "", params Assembly[] assemblies)
        : base(1, contentFolder, [Assembly.GetCallingAssembly(), .. assemblies]) => Open(width, height);

    protected DrawingApp(AppSettings settings, int width, int height)
        : base(settings) => Open(width, height);

    /// <summary>Draws the window and gives its picture.</summary>
    public Texture Look()
    {
        App.Get<Renderer>().DrawWindow();
        return App.Get<Renderer>().ReadWindow();
    }

    /// <summary>The colour at a place of the window, in shares of its size from the lower left, as RRGGBB.</summary>
    public string ColorAt(float x, float y)
    {
        var picture = Look();
        return picture.GetPixel((int)(x * picture.Width), (int)(y * picture.Height)).ToHex()[..6];
    }

    private void Open(int width, int height)
    {
        App.Get<Screen>().Resize(width, height);
        App.Get<Renderer>().Device = Shared.Value;
    }
}
