using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Interface;

/// <summary>What graphics are drawn with when they bring nothing of their own.</summary>
public sealed class InterfaceMaterials
{
    public static InterfaceMaterials Current => App.Current.Get<InterfaceMaterials>();

    public Material Plain { get; } = new("Flat");

    /// <summary>One white pixel, for areas of plain colour.</summary>
    public Texture White { get; } = Texture.FromPixels(1, 1, [255, 255, 255, 255]);
}
