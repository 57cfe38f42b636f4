using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>
/// Sizes or places interface nodes by a rule. It works only in steps in which something that its rule looks at has
/// changed, so what is moved by hand or by an animation stays where it was put.
/// </summary>
public abstract class Arranger : Component
{
    private int _seen;

    protected internal override void OnEnabled()
    {
        Forget();
        App.Current.Get<Arranging>().Add(this);
    }

    protected internal override void OnDisabled() => App.Current.Get<Arranging>().Remove(this);

    /// <summary>Adds everything that the rule depends on.</summary>
    private protected abstract void Look(ref HashCode seen);

    private protected abstract void Arrange();

    internal void Forget() => _seen = 0;

    internal bool ArrangeIfChanged()
    {
        var seen = new HashCode();
        Look(ref seen);
        var now = seen.ToHashCode() | 1;
        if (now == _seen)
            return false;
        _seen = now;
        Arrange();
        return true;
    }
}
