using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Tells things when they come into view and when the last camera loses them, whether anything is drawn or not.
/// </summary>
internal sealed class Sight
{
    private readonly List<Drawable> _visible = [];
    private readonly List<Drawable> _changed = [];
    private readonly List<ViewVolume> _volumes = [];

    public void Look(DrawOrder order)
    {
        _volumes.Clear();
        for (var i = 0; i < order.Cameras.Count; i++)
            _volumes.Add(new(order.Cameras[i].ViewMatrix * order.Cameras[i].ProjectionMatrix));

        _changed.Clear();
        foreach (ref readonly var entry in order.All)
        {
            if (IsSeen(entry.Thing, order) != entry.Thing.IsVisible)
                _changed.Add(entry.Thing);
        }

        for (var i = 0; i < order.OnCanvases.Count; i++)
        {
            if (!order.OnCanvases[i].IsVisible)
                _changed.Add(order.OnCanvases[i]);
        }

        _visible.RemoveAll(static thing => !thing.Exists());
        // What was switched off is in no list any more, and in no view.
        for (var i = 0; i < _visible.Count; i++)
        {
            if (!_visible[i].IsRunning)
                _changed.Add(_visible[i]);
        }

        // What is told may change the scene, so this comes last.
        for (var i = 0; i < _changed.Count; i++)
        {
            var thing = _changed[i];
            if (thing.IsVisible)
                _visible.Remove(thing);
            else
                _visible.Add(thing);
            ComponentLife.Guard(thing, static component => ((Drawable)component).Show(!((Drawable)component).IsVisible));
        }
    }

    private bool IsSeen(Drawable thing, DrawOrder order)
    {
        for (var i = 0; i < _volumes.Count; i++)
        {
            if (DrawOrder.IsSeen(thing, order.Cameras[i], _volumes[i]))
                return true;
        }

        return false;
    }
}
