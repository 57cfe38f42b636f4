namespace Pelmora.Frame.Collections;

/// <summary>Remembers the last few values, such as the latest movements of a finger.</summary>
public sealed class RingBuffer<T>
{
    private readonly T?[] _values;
    private int _newest;

    public RingBuffer(int capacity)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(capacity, 1);
        _values = new T?[capacity];
    }

    /// <summary>How many values are remembered now.</summary>
    public int Size { get; private set; }
    public T? Last => ValueAt(0);

    public void Add(T value)
    {
        _newest = (_newest + 1) % _values.Length;
        _values[_newest] = value;
        Size = Math.Min(Size + 1, _values.Length);
    }

    /// <summary>0 is the newest. Where nothing is remembered, the type's default stands.</summary>
    public T? ValueAt(int age) =>
        age < 0 || age >= Size ? default : _values[(_newest - age + _values.Length) % _values.Length];

    public bool Contains(T value)
    {
        for (var age = 0; age < Size; age++)
        {
            if (EqualityComparer<T>.Default.Equals(ValueAt(age), value))
                return true;
        }

        return false;
    }

    public void Clear()
    {
        Array.Clear(_values);
        Size = 0;
    }
}
