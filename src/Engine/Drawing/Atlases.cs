using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Drawing;

/// <summary>Hands out the sheets that many pictures share.</summary>
public sealed class Atlases
{
    public static Atlases Current => App.Current.Get<Atlases>();

    /// <summary>
    /// Finds the sheet for a tag. The game may put its own search here, for a sheet that suits the computer, such as "Kit-SD"
    /// with half the detail for "Kit".
    /// </summary>
    public Func<string, Texture?> Find { get; set; } = tag => Assets.Current.Find<Texture>(tag);
}
