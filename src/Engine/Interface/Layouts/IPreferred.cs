using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>
/// Says how large it would like to be. Layouts ask in every step, so the answer must be at hand when nothing has changed.
/// </summary>
public interface IPreferred
{
    float PreferredWidth { get; }

    /// <summary>For the width that it has now.</summary>
    float PreferredHeight { get; }
}

/// <summary>The size that a node asks of a layout.</summary>
internal static class Preferred
{
    /// <summary>What its own setting says, else its layout, else its largest graphic, else the size it has.</summary>
    public static Vector2 SizeOf(Node node)
    {
        var fixedSize = node.Find<LayoutSize>();
        if (fixedSize is { Width: { } width, Height: { } height })
            return new(width, height);
        var asked = new Vector2(-1);
        if (node.Find<LayoutGroup>() is { IsRunning: true } group)
        {
            asked = new(group.PreferredWidth, group.PreferredHeight);
        }
        else
        {
            for (var i = 0; i < node.Components.Count; i++)
            {
                if (node.Components[i] is IPreferred preferred && node.Components[i].IsRunning)
                    asked = Vector2.Max(asked, new(preferred.PreferredWidth, preferred.PreferredHeight));
            }
        }

        return new(
            fixedSize?.Width ?? (asked.X >= 0 ? asked.X : node.Box!.Size.X),
            fixedSize?.Height ?? (asked.Y >= 0 ? asked.Y : node.Box!.Size.Y));
    }
}
