using System.Buffers.Binary;
using System.Text;

namespace Pelmora.Frame.Locations;

/// <summary>
/// One value, as bytes behind four views. Text can be read of any bytes; another view wipes bytes that are not of its width.
/// </summary>
public sealed class SaveField
{
    private byte[] _bytes = [0];

    public string String
    {
        get => Encoding.UTF8.GetString(_bytes);
        set => _bytes = Encoding.UTF8.GetBytes(value);
    }

    public int Integer
    {
        get => BinaryPrimitives.ReadInt32BigEndian(OfWidth(4));
        set => BinaryPrimitives.WriteInt32BigEndian(OfWidth(4), value);
    }

    public float Float
    {
        get => BinaryPrimitives.ReadSingleLittleEndian(OfWidth(4));
        set => BinaryPrimitives.WriteSingleLittleEndian(OfWidth(4), value);
    }

    public bool Boolean
    {
        get => OfWidth(1)[0] == 1;
        set => OfWidth(1)[0] = value ? (byte)1 : (byte)0;
    }

    private byte[] OfWidth(int width) => _bytes.Length == width ? _bytes : _bytes = new byte[width];
}
