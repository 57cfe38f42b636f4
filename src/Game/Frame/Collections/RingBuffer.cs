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

    // The slots after and before that of the newest value.
    public int Next => (_newest + 1) % _values.Length;
    public int Prev => (_newest - 1 + _values.Length) % _values.Length;

    public void Add(T value)
    {
        _newest = Next;
        _values[_newest] = value;
        Size = Math.Min(Size + 1, _values.Length);
    }

    /// <summary>0 is the newest. Where nothing is remembered, the type's default stands.</summary>
    public T? ValueAt(int age) =>
        age < 0 || age >= Size ? default : _values[GetIndex(age)];

    /// <summary>The slot of a value; 0 where nothing is remembered.</summary>
    public int GetIndex(int age) => age < 0 || age >= Size ? 0 : (_newest - age + _values.Length) % _values.Length;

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
        (Size, _newest) = (0, 0);
    }
}
