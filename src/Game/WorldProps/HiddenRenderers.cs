/*
 * Switches off the drawables of a node and its children, and later restores those it had switched
 * off.
 */
namespace Pelmora.WorldProps;

/// <summary>Keeps what is inside a cannon out of sight.</summary>
public sealed class HiddenRenderers
{
    private readonly List<Drawable> _hidden = [];

    public void Hide(Node thing)
    {
        // Drawables that were already off are not listed, so Show leaves them off, and a second
        // Hide adds no duplicates.
        _hidden.AddRange(thing.FindAll<Drawable>().Where(drawable => drawable.Enabled));
        _hidden.ForEach(drawable => drawable.Enabled = false);
    }

    public void Show()
    {
        foreach (var drawable in _hidden.Where(drawable => drawable.Exists()))
            drawable.Enabled = true;
        _hidden.Clear();
    }
}
