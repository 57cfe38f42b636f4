using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>Everybody in the scene looks at the pointer, as if it were a toy right in front of them.</summary>
public sealed class PointerMark : Component
{
    public float Depth { get; set; } = 6;

    protected override void Update()
    {
        var place = Camera.Main!.ScreenToWorld(new Vector3(InputState.Current.Pointer, Depth));
        foreach (var look in SceneTree.Current.FindAll<HeadLookController>())
            look.Target = place;
    }
}
