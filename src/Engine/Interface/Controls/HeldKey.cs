using Pelmora.Engine.Input;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>Strikes a key again and again while it is held.</summary>
internal sealed class HeldKey
{
    private const double FirstSeconds = 0.45;
    private const double NextSeconds = 0.045;

    private Stroke _stroke = new("");
    private double _nextSeconds;

    public void Hold(Stroke stroke) => (_stroke, _nextSeconds) = (stroke, App.Current.Clock.UnscaledSeconds + FirstSeconds);

    /// <summary>True in the steps in which it strikes again.</summary>
    public bool StrikesAgain(out Stroke stroke)
    {
        stroke = _stroke;
        var now = App.Current.Clock.UnscaledSeconds;
        if (!InputState.Current.IsDown(_stroke.Key) || now < _nextSeconds)
            return false;
        _nextSeconds = now + NextSeconds;
        return true;
    }
}
