using System.ComponentModel;
using System.Globalization;

namespace Pelmora.Presentation.Audio;

/// <summary>The name of a sound. Code and content write it as a text; the empty one is no sound.</summary>
[NamesSound, TypeConverter(typeof(FromText))]
public readonly record struct SoundId(string Name)
{
    public bool IsNone => string.IsNullOrEmpty(Name);

    public static implicit operator SoundId([NamesSound] string name) => new(name);
    public override string ToString() => Name ?? "";

    private sealed class FromText : TypeConverter
    {
        public override bool CanConvertFrom(ITypeDescriptorContext? context, Type sourceType) => sourceType == typeof(string);
        public override object ConvertFrom(ITypeDescriptorContext? context, CultureInfo? culture, object value) =>
            new SoundId((string)value);
    }
}
