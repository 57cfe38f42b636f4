using Pelmora.Engine.Animation;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>
/// Opens everything in the content once, without waking a single node, and looks up every name in it (see
/// <see cref="NamesAttribute"/>). What does not fit is logged with its file and line.
/// </summary>
public static class ContentCheck
{
    /// <param name="isWanted">tells which sources to look at; all when there is none</param>
    /// <returns>how many assets there were</returns>
    public static int OpenAll(Predicate<string>? isWanted = null)
    {
        var assets = Assets.Current;
        var names = App.Current.Get<Watch>().Names = new();
        var types = AssetTypes().ToLookup(type => (string)type.GetProperty("Kind")!.GetValue(null)!);
        foreach (var (kind, source) in assets.Others([.. types.Select(kind => kind.Key)]))
            Log.Error($"{source}: nobody reads a '{kind}'");

        var opened = (
            from kind in types
            from type in kind
            // A text becomes a record only where a scene asks for that.
            where type == typeof(TextAsset) || kind.Key != TextAsset.Kind
            from name in assets.NamesOf(kind.Key)
            where isWanted?.Invoke(assets.SourceOf(kind.Key, name)) != false
            select (Name: name, Asset: assets.Find(type, name))).ToArray();

        // A template that others nest may leave settings to them, and is judged there.
        var nested = opened.SelectMany(one =>
            ((one.Asset as Template)?.Tree ?? (one.Asset as SceneContent)?.Tree)?.UsedTemplates() ?? []).ToHashSet();
        foreach (var (name, asset) in opened)
        {
            switch (asset)
            {
                case Template template:
                    var written = new WrittenSettings();
                    var node = template.Build(null, SceneTree.Current.Active, written);
                    if (!nested.Contains(name) && written.RefuseIncomplete())
                        names.Check(written, null);
                    node.End();
                    break;
                case SceneContent content:
                    var scene = SceneTree.Current.Create(name);
                    names.Check(content.Build(scene), scene);
                    SceneTree.Current.Unload(scene);
                    break;
                case StateMachine machine:
                    names.Check(machine.Behaviours, null);
                    break;
            }
        }

        App.Current.Get<Watch>().Names = null;
        return opened.Length;
    }

    private static IEnumerable<Type> AssetTypes() => App.Current.Settings.Assemblies
        .Append(typeof(Assets).Assembly)
        .Distinct()
        .SelectMany(assembly => assembly.GetTypes())
        .Where(type => type is { IsClass: true, IsAbstract: false } && Assets.IsAsset(type));

    /// <summary>Records with a file to themselves keep nothing of it, so they are looked through while they are read.</summary>
    internal sealed class Watch
    {
        public NameCheck? Names { get; set; }
    }
}
