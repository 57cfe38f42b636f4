namespace Pelmora.Frame.States;

/// <summary>Keeps the first value it is given, such as the one that was in place before somebody changed it.</summary>
public struct OnceSettable<T>
{
    private bool _hasBeenSet;
    private T? _value;

    public void Set(T value)
    {
        if (_hasBeenSet)
            return;
        (_value, _hasBeenSet) = (value, true);
    }

    public readonly bool TryGet(out T? value)
    {
        value = _value;
        return _hasBeenSet;
    }
}
