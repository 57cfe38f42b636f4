namespace Pelmora.ContentBuilder;

/// <summary>
/// Everything that content can be made of: each public <see cref="IBuilder"/> of this program, found by itself.
/// </summary>
public static class Builders
{
    public static IReadOnlyList<IBuilder> All { get; } =
    [
        .. typeof(Builders).Assembly.GetExportedTypes()
            .Where(type => type.IsClass && type.IsAssignableTo(typeof(IBuilder)))
            .OrderBy(type => type.FullName, StringComparer.Ordinal)
            .Select(type => (IBuilder)Activator.CreateInstance(type)!),
    ];

    public static IBuilder For(Source source) => All.Single(builder => builder.Endings.Contains(source.Ending));
}
