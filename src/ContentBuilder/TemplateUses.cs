/*
 * Collects the "Use" elements of all .xml sources when constructed, grouped by the name of the
 * source they stand in. Check then follows these groups from name to name and yields one error per
 * bad use, at its line.
 */
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>Which templates each scene and template is made of: all must exist, and none may contain itself.</summary>
public sealed class TemplateUses
{
    private sealed record Use(Source Source, string Template, int Line);

    private readonly ILookup<string, Use> _usesByUser;

    public TemplateUses(IEnumerable<Source> sources) => _usesByUser = sources
        .Where(source => source.Ending == ".xml")
        .SelectMany(source => source.ReadXml().Descendants("Use").Select(element =>
            new Use(source, (string?)element.Attribute("template") ?? "", ((System.Xml.IXmlLineInfo)element).LineNumber)))
        .ToLookup(use => use.Source.Name);

    public IEnumerable<ContentException> Check(Func<string, bool> exists)
    {
        foreach (var use in _usesByUser.SelectMany(uses => uses))
        {
            if (!exists(use.Template))
                yield return use.Source.Wrong($"no {Template.Kind} '{use.Template}'", use.Line);
            else if (Reaches(use.Template, use.Source.Name, []))
                yield return use.Source.Wrong($"'{use.Template}' contains '{use.Source.Name}' itself", use.Line);
        }
    }

    /// <summary>
    /// Each name is followed only once, so a loop that misses the wanted name still ends. With A
    /// using B, B using C and C using B, the search from B for A stops at the second B, while the
    /// uses in B and C are reported.
    /// </summary>
    private bool Reaches(string from, string to, HashSet<string> seen) =>
        from == to || seen.Add(from) && _usesByUser[from].Any(use => Reaches(use.Template, to, seen));
}
