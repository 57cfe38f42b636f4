using Silk.NET.OpenGL;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Mesa's software renderer ends each piece of work with a fence, and frees it as soon as all of its drawing threads have counted
/// themselves there. The last of them still has to unlock it, and writes into memory that may belong to something else by then,
/// which would crash the game sooner or later. Here each fence is held until all threads are beyond it.
/// </summary>
internal sealed class DrawnFences(GL gl)
{
    private const int FencesAtOnce = 64;

    private readonly Queue<nint> _held = [];

    /// <summary>
    /// A second handle to the fence that was held last when this was made. It is the one that is waited for, since waiting for a
    /// handle lets its fence go.
    /// </summary>
    private nint _waitable;

    /// <summary>How many of those that are held are older than that fence.</summary>
    private int _earlier;

    /// <summary>
    /// Ends a piece of work. To be called wherever Mesa would end it by itself: before something else is drawn into, or a texture
    /// is filled from which the work reads.
    /// </summary>
    public void Hold()
    {
        _held.Enqueue(Make());
        if (_held.Count < _earlier + FencesAtOnce)
            return;
        if (_waitable != 0)
        {
            gl.ClientWaitSync(_waitable, SyncObjectMask.Bit, ulong.MaxValue);
            gl.DeleteSync(_waitable);
        }

        for (; _earlier > 0; _earlier--)
            gl.DeleteSync(_held.Dequeue());
        (_waitable, _earlier) = (Make(), _held.Count - 1);
    }

    private nint Make() => gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
}
