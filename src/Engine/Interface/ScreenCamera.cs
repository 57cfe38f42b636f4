using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface;

/// <summary>Shows the canvases that have no camera of their own, over everything else.</summary>
public sealed class ScreenCamera
{
    public ScreenCamera()
    {
        var node = new Node("ScreenCamera", null, SceneTree.Current.Permanent);
        // Far from the scene, so that nothing of it gets between.
        node.LocalPosition = new(0, 0, -20000);
        Camera = node.Add<Camera>();
        Camera.IsOrthographic = true;
        Camera.Size = Screen.Height / 2;
        Camera.Depth = 1000;
        Camera.Background = null;
        // Buttons look the same in every room, also where the sun stands behind them.
        Camera.IgnoresLamps = true;
    }

    public Camera Camera { get; }
}
