using Pelmora.ContentBuilder.Fonts;

namespace Pelmora.ContentBuilder;

/// <summary>Everything that content can be made of.</summary>
public static class Builders
{
    public static IReadOnlyList<IBuilder> All { get; } =
    [
        new CopyBuilder(),
        new FontBuilder(),
    ];
}
