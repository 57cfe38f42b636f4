using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>
/// Opens everything in the content once, without waking a single node. What does not fit is logged with its file and line, as
/// it would be when a child came across it.
/// </summary>
public static class ContentCheck
{
    /// <returns>how many assets there were</returns>
    public static int OpenAll()
    {
        var assets = Assets.Current;
        var count = 0;
        var types = AssetTypes().ToLookup(type => (string)type.GetProperty("Kind")!.GetValue(null)!);
        foreach (var (kind, source) in assets.Others([.. types.Select(kind => kind.Key)]))
            Log.Error($"{source}: nobody reads a '{kind}'");

        // A template that others nest may leave required settings to them, and is judged there.
        var nested = assets.NamesOf<Template>().Select(name => assets.Find<Template>(name)?.Tree)
            .Concat(assets.NamesOf<SceneContent>().Select(name => assets.Find<SceneContent>(name)?.Tree))
            .SelectMany(tree => tree?.UsedTemplates() ?? []).ToHashSet();

        foreach (var (kind, type) in types.SelectMany(kind => kind, (kind, type) => (kind.Key, type)))
        {
            foreach (var name in assets.NamesOf(kind))
            {
                count++;
                switch (assets.Find(type, name))
                {
                    case Template template when nested.Contains(name):
                        template.Build(null, SceneTree.Current.Active, new()).End();
                        break;
                    case Template template:
                        template.Build(null, SceneTree.Current.Active).End();
                        break;
                    case SceneContent content:
                        var scene = SceneTree.Current.Create(name);
                        content.Build(scene);
                        SceneTree.Current.Unload(scene);
                        break;
                }
            }
        }

        return count;
    }

    private static IEnumerable<Type> AssetTypes() => App.Current.Settings.Assemblies
        .Append(typeof(Assets).Assembly)
        .Distinct()
        .SelectMany(assembly => assembly.GetTypes())
        .Where(type => type is { IsClass: true, IsAbstract: false } && Assets.IsAsset(type));
}
