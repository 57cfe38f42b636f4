using System.Numerics;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>Tells the card how the next command mixes with what is there, and where it may draw at all.</summary>
internal sealed class DrawManner(GL gl)
{
    private State _state;
    private PixelArea _area;
    private bool _canShow;
    private bool _hasDepth;
    private bool _hasMasks;

    /// <summary>Begins with a part of a target; nothing that was told before counts.</summary>
    public void Start(PixelArea area)
    {
        _area = area;
        gl.Viewport(area.Left, area.Bottom, (uint)area.Width, (uint)area.Height);
        gl.Enable(EnableCap.ScissorTest);
        Forget();
    }

    /// <summary>Leaves the card as others expect it.</summary>
    public void End()
    {
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.StencilTest);
        gl.DepthMask(true);
        gl.ColorMask(true, true, true, true);
    }

    /// <summary>To be called after other code has changed the settings of the card.</summary>
    public void Forget() => _state = default;

    /// <summary>
    /// What follows covers everything before it. The depth is only emptied when something solid comes, which it seldom does.
    /// </summary>
    public void StartLayer(bool isFirst)
    {
        Forget();
        _hasDepth = false;
        _hasMasks &= !isFirst;
    }

    /// <param name="isEdged">Its colours end in soft lines on each other, so even a solid thing mixes.</param>
    /// <returns>False when nothing of it can show.</returns>
    public bool Prepare(in DrawCommand command, bool isEdged)
    {
        // Most commands are drawn like the one before, and each word to the card costs time.
        var shader = command.Material.Shader;
        var isOpaque = command is { IsFading: false, SoftMask: null } && !shader.IsSoft && !isEdged;
        var state = new State(shader, command.Stencil, command.ClipMin, command.ClipMax, command.Mesh != null, isOpaque);
        if (state == _state)
            return _canShow;

        _state = state;
        _hasMasks |= command.Stencil.Written != 0;
        if (!_hasDepth && shader.Mixing == Mixing.Solid && command.Stencil.Written == 0)
            ClearDepth();
        _canShow = Clip(command.ClipMin, command.ClipMax) && Mask(command.Stencil);
        if (_canShow)
            SetDepth(command, isOpaque);
        return _canShow;
    }

    public void Mix(Mixing mixing)
    {
        if (mixing is Mixing.Replace or Mixing.Solid)
        {
            gl.Disable(EnableCap.Blend);
            return;
        }

        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(
            mixing == Mixing.Erase ? BlendingFactor.Zero : BlendingFactor.One,
            mixing == Mixing.Add ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha);
    }

    private void ClearDepth()
    {
        _hasDepth = true;
        gl.Scissor(_area.Left, _area.Bottom, (uint)_area.Width, (uint)_area.Height);
        gl.DepthMask(true);
        gl.StencilMask(byte.MaxValue);
        // Depth and masks share their memory, and a processor empties both much more quickly than one of them.
        gl.Clear(ClearBufferMask.DepthBufferBit | (_hasMasks ? 0 : ClearBufferMask.StencilBufferBit));
    }

    private bool Clip(Vector2 min, Vector2 max)
    {
        var left = _area.Left + (int)MathF.Round((min.X + 1) / 2 * _area.Width);
        var bottom = _area.Bottom + (int)MathF.Round((min.Y + 1) / 2 * _area.Height);
        var right = _area.Left + (int)MathF.Round((max.X + 1) / 2 * _area.Width);
        var top = _area.Bottom + (int)MathF.Round((max.Y + 1) / 2 * _area.Height);
        if (right <= left || top <= bottom)
            return false;
        gl.Scissor(left, bottom, (uint)(right - left), (uint)(top - bottom));
        return true;
    }

    private bool Mask(Stencil stencil)
    {
        if (stencil.IsCleared)
        {
            gl.StencilMask(stencil.Written);
            gl.ClearStencil(0);
            gl.Clear(ClearBufferMask.StencilBufferBit);
            return false;
        }

        var isSeen = stencil.Written == 0;
        gl.ColorMask(isSeen, isSeen, isSeen, isSeen);
        if (stencil is { Tested: 0, Written: 0 })
        {
            gl.Disable(EnableCap.StencilTest);
            return true;
        }

        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc(StencilFunction.Equal, stencil.Wanted | stencil.Written, stencil.Tested);
        gl.StencilMask(stencil.Written);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        return true;
    }

    private void SetDepth(in DrawCommand command, bool isOpaque)
    {
        var shader = command.Material.Shader;
        var isMask = command.Stencil.Written != 0;
        var mixing = isMask ? Mixing.Over : shader.Mixing;
        if (_hasDepth)
            gl.Enable(EnableCap.DepthTest);
        else
            gl.Disable(EnableCap.DepthTest);
        gl.DepthMask(mixing == Mixing.Solid);
        gl.DepthFunc(isMask || shader.IsInFront ? DepthFunction.Always : DepthFunction.Lequal);
        if (command.Mesh == null || shader.IsTwoSided)
            gl.Disable(EnableCap.CullFace);
        else
            gl.Enable(EnableCap.CullFace);
        Mix(mixing == Mixing.Solid && !isOpaque ? Mixing.Over : mixing);
    }

    private readonly record struct State(
        Shader Shader, Stencil Stencil, Vector2 ClipMin, Vector2 ClipMax, bool IsMesh, bool IsOpaque);
}
