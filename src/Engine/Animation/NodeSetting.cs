/*
 * Turns a property name from a clip into a RigSetting: a delegate that writes the number, and the
 * value read now, which Rig keeps as rest. Find picks the node's switch or a component's property
 * by reflection, and Of and OfPart build the delegate for the type of that property. The search
 * runs while a Rig is being built, so playing a clip only calls the finished delegates.
 */
using System.Numerics;
using System.Reflection;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Animation;

/// <summary>
/// Finds what a clip calls "Sprite.color.a": a numeric setting of a component, or one part of it. "shown" is the node's switch.
/// </summary>
internal static class NodeSetting
{
    public static RigSetting? Find(Node node, string property)
    {
        if (property == "shown")
            return new(shown => node.IsSwitchedOn = shown > 0.5f, node.IsSwitchedOn ? 1 : 0, IsStep: true);
        var words = property.Split('.');
        // A component that the node does not have is left out in silence; one that is there but
        // has no fitting setting is logged below.
        if (words.Length < 2 || node.Components.FirstOrDefault(one => one.GetType().Name == words[0]) is not { } component)
            return null;
        var setting = App.Current.Get<ComponentTypes>().SettingOf(component.GetType(), words[1]);
        var found = setting?.GetMethod == null || setting.SetMethod == null
            ? null
            : Of(component, setting, words.Length > 2 ? words[2] : "");
        if (found == null)
            Log.Error($"{component}: a clip wants to change '{property}', which is no number, colour or place");
        return found;
    }

    private static RigSetting? Of(Component component, PropertyInfo setting, string part)
    {
        // Bound once, so that setting a value makes no garbage.
        Action<T> Setter<T>() => setting.SetMethod!.CreateDelegate<Action<T>>(component);
        Func<T> Getter<T>() => setting.GetMethod!.CreateDelegate<Func<T>>(component);
        var type = setting.PropertyType;
        if (type == typeof(float))
            return new(Setter<float>(), Getter<float>()());
        if (type == typeof(int))
        {
            var set = Setter<int>();
            // MathF.Round takes halves to the even number, so a blend of 2.5 sets 2.
            return new(value => set((int)MathF.Round(value)), Getter<int>()());
        }

        if (type == typeof(bool))
        {
            var set = Setter<bool>();
            return new(value => set(value > 0.5f), Getter<bool>()() ? 1 : 0, IsStep: true);
        }

        // The place of the letter in "rgba" is its index in the vector: "a" gives 3, and a letter
        // that is not there gives -1 and so no setting.
        if (type == typeof(Color))
            return OfPart(Getter<Color>(), Setter<Color>(), "rgba".IndexOf(part, StringComparison.Ordinal),
                color => color.ToVector(), v => new(v.X, v.Y, v.Z, v.W));
        var place = "xyzw".IndexOf(part, StringComparison.Ordinal);
        if (type == typeof(Vector2))
            return OfPart(Getter<Vector2>(), Setter<Vector2>(), place, vector => new(vector, 0, 0), v => new(v.X, v.Y));
        if (type == typeof(Vector3))
            return OfPart(Getter<Vector3>(), Setter<Vector3>(), place, vector => new(vector, 0), v => new(v.X, v.Y, v.Z));
        return null;
    }

    private static RigSetting? OfPart<T>(
        Func<T> get, Action<T> set, int part, Func<T, Vector4> toVector, Func<Vector4, T> fromVector)
    {
        if (part < 0)
            return null;
        return new(value =>
        {
            // The whole value is read anew on each call, because each part is a channel of its
            // own: writing color.a from an old copy would undo what color.r has just set.
            var whole = toVector(get());
            whole[part] = value;
            set(fromVector(whole));
        }, toVector(get())[part]);
    }
}
