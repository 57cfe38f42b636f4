using System.Globalization;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>Names for the 32 layers of nodes. The game names its own; the engine only knows the first two.</summary>
public sealed class Layers
{
    private readonly Dictionary<string, int> _numbers = new() { ["Default"] = 0, ["UI"] = 1 };

    public const int All = -1;

    public static void Name(int layer, string name) => App.Current.Get<Layers>()._numbers[name] = layer;

    /// <summary>A layer by its name or its number.</summary>
    public static int Number(string name)
    {
        if (App.Current.Get<Layers>()._numbers.TryGetValue(name, out var number)
            || int.TryParse(name, CultureInfo.InvariantCulture, out number) && number is >= 0 and < 32)
            return number;
        throw new FormatException($"no layer '{name}'");
    }

    /// <summary>The bits of several layers, for cameras and rays.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= 1 << Number(name);
        return mask;
    }
}
