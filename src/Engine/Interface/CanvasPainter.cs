/*
 * Walks the nodes of one canvas depth first and passes their graphics to the draw list as it meets
 * them. Other drawables wait in CanvasThings until the next graphic, the edge of a mask or the end
 * of the walk draws them. Alpha multiplies on the way down, and masks are opened and closed around
 * the children. Two flags tell which kind was drawn last, so that a new layer starts only between
 * graphics and solid things.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface;

/// <summary>
/// Draws one canvas from its root to its last leaf. Later nodes cover earlier ones, whatever stands out of the plane.
/// </summary>
internal ref struct CanvasPainter(DrawList list, CanvasThings things, bool standsInWorld)
{
    private bool _hasGraphics;
    private bool _hasSolids;

    public void Draw(Node root, float alpha)
    {
        DrawBelow(root, alpha);
        // The collection outlives this painter, so what still waits must be drawn now, or it would
        // turn up in the next canvas.
        DrawThings();
    }

    private void DrawBelow(Node node, float alpha)
    {
        Graphic? graphic = null;
        RectMask? rectMask = null;
        ShapeMask? shapeMask = null;
        var hasThings = false;
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (!node.Components[i].IsRunning)
                continue;
            switch (node.Components[i])
            {
                case IFading fading:
                    alpha *= fading.Alpha;
                    break;
                case Graphic own:
                    graphic = own;
                    break;
                case RectMask mask:
                    rectMask = mask;
                    break;
                case ShapeMask mask:
                    shapeMask = mask;
                    break;
                case Canvas:
                    break;
                case Drawable:
                    hasThings = !standsInWorld;
                    break;
            }
        }

        if (alpha <= 0)
            return;
        // This needs a second pass: a fading component may come after the drawable in the list, so
        // alpha is final only here.
        for (var i = 0; hasThings && i < node.Components.Count; i++)
        {
            if (node.Components[i] is Drawable { IsRunning: true } thing and not Canvas)
                things.Add(thing, alpha, list);
        }

        if (graphic != null && shapeMask is not { ShowsGraphic: false })
            Draw(graphic, alpha);
        if (node.Children.Count == 0)
            return;

        // Things gathered before this point lie outside the mask and must not be cut by it.
        if (rectMask != null || shapeMask != null)
            DrawThings();
        if (rectMask != null)
            list.PushClip(rectMask.Rect, node.WorldMatrix);
        var isSoft = shapeMask != null && graphic is Image image && image.TryMask(list, shapeMask.SoftMask);
        if (shapeMask != null && !isSoft)
        {
            list.BeginMask();
            // Full alpha, whatever the fade, as the graphic only gives the mask its shape here.
            graphic?.Draw(list, 1);
            list.EndMask();
        }

        for (var i = 0; i < node.Children.Count; i++)
        {
            if (node.Children[i].IsActive)
                DrawBelow(node.Children[i], alpha);
        }

        if (rectMask != null || shapeMask != null)
            DrawThings();
        if (isSoft)
            list.PopSoftMask();
        else if (shapeMask != null)
            list.PopMask();
        if (rectMask != null)
            list.PopClip();
    }

    private void Draw(Graphic graphic, float alpha)
    {
        DrawThings();
        if (_hasSolids)
            list.StartLayer();
        _hasSolids = false;
        _hasGraphics = true;
        graphic.Draw(list, alpha);
    }

    /// <summary>Draws what has come together since the last graphic.</summary>
    private void DrawThings()
    {
        if (things.Count == 0)
            return;
        // Graphic, solid mesh, graphic takes two new layers, one here and one in Draw; graphics in
        // a row take none.
        if (_hasGraphics && things.AreSolid)
            list.StartLayer();
        _hasGraphics = false;
        // Must be read before the things are drawn, which resets it.
        _hasSolids |= things.AreSolid;
        things.Draw(list);
    }
}
