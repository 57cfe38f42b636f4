using Pelmora.Engine.Input;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>Strikes a key again and again while it is held.</summary>
internal sealed class HeldKey
{
    private const double FirstSeconds = 0.45;
    private const double NextSeconds = 0.045;

    private string _key = "";
    private double _nextSeconds;

    public bool Strikes(string key)
    {
        var (input, now) = (InputState.Current, App.Current.Clock.UnscaledSeconds);
        if (input.WasPressed(key))
        {
            (_key, _nextSeconds) = (key, now + FirstSeconds);
            return true;
        }

        if (_key != key || !input.IsDown(key) || now < _nextSeconds)
            return false;
        _nextSeconds = now + NextSeconds;
        return true;
    }
}
