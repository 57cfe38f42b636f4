using System.Reflection;
using System.Runtime.CompilerServices;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.ContentCheck;

/// <summary>What content sees of a class: its settings and operations, and those of the records in its settings.</summary>
internal sealed class ClassFaces
{
    private const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly Dictionary<Type, string> _known = [];

    /// <summary>By the names under which content knows the classes, or the data files that are read into them.</summary>
    /// <returns>also the data files for whose entries it has lists</returns>
    public static IEnumerable<(string Name, string Face, string Files)> All()
    {
        var faces = new ClassFaces();
        return from assembly in App.Current.Settings.Assemblies.Prepend(typeof(App).Assembly)
               from type in assembly.GetTypes()
               where type is { IsClass: true, IsAbstract: false } && IsNamed(type)
               let files = from setting in type.GetProperties()
                           from mark in setting.GetCustomAttributes<OneForEachAttribute>()
                           from file in mark.GetType().GenericTypeArguments
                           select file.Name
               select (type.GetCustomAttribute<DataAssetAttribute>()?.Name ?? type.Name, faces.Of(type), string.Join(' ', files));
    }

    private static bool IsNamed(Type type) => type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(StateBehaviour))
        || type.IsSubclassOf(typeof(DataFile)) || Assets.IsAsset(type);

    private string Of(Type type)
    {
        if (!type.Assembly.FullName!.StartsWith(nameof(Pelmora)))
            return type.Name;
        if (_known.TryGetValue(type, out var known))
            return known;
        // A record may hold others of its kind.
        _known[type] = type.Name;
        var inherited = type.BaseType == null ? "" : Of(type.BaseType);
        return _known[type] = string.Join('\n', type.GetMembers(Own).Select(FaceOf).Prepend(inherited));
    }

    private string FaceOf(MemberInfo member) => member switch
    {
        PropertyInfo { SetMethod.IsPublic: true } setting =>
            $"{setting} {setting.IsDefined(typeof(RequiredMemberAttribute))} {MarksOf(setting)} {FaceOfItem(setting.PropertyType)}",
        FieldInfo { IsPublic: true, IsStatic: false } field => $"{field} {MarksOf(field)} {FaceOfItem(field.FieldType)}",
        FieldInfo { IsLiteral: true } constant when constant.IsDefined(typeof(NamesAttribute)) =>
            $"{constant.GetRawConstantValue()} {MarksOf(constant)}",
        MethodInfo { IsPublic: true, IsSpecialName: false } operation => $"{operation}",
        _ => "",
    };

    private static string MarksOf(MemberInfo member) => string.Join(' ', member.GetCustomAttributesData())
        + member.GetCustomAttribute<OneForEachAttribute>()?.ConstantCount(member.DeclaringType!);

    /// <summary>Nodes, components and assets are named, and have faces of their own.</summary>
    private string FaceOfItem(Type type)
    {
        var item = type.GetElementType() ?? type.GenericTypeArguments.FirstOrDefault() ?? type;
        return item == typeof(Node) || item.IsAssignableTo(typeof(Component)) || Assets.IsAsset(item) ? item.Name : Of(item);
    }
}
