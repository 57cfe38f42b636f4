namespace Pelmora.Frame.States;

/// <summary>The values of an enumeration, in ascending order.</summary>
public static class EnumUtils
{
    public static T[] GetEnumArray<T>() where T : struct, Enum => Enum.GetValues<T>();
    public static IEnumerable<T> GetEnumValues<T>() where T : struct, Enum => Enum.GetValues<T>();

    public static T GetDefaultEnum<T>() where T : struct, Enum => Enum.GetValues<T>()[0];

    /// <summary>For lists to choose from; empty when the game has no enumeration of that name.</summary>
    public static string[] GetEnumStringValues(string typeName) =>
        Array.Find(typeof(EnumUtils).Assembly.GetTypes(), type => type.IsEnum
            && (type.Name == typeName || type.FullName == typeName))?.GetEnumNames() ?? [];

    /// <summary>The value after the one at this index; the first one follows the last.</summary>
    public static T GetNextEnum<T>(int previous) where T : struct, Enum
    {
        var values = Enum.GetValues<T>();
        return values[(previous + 1) % values.Length];
    }

    public static T GetRandomEnum<T>() where T : struct, Enum => App.Current.Get<Chance>().Pick(Enum.GetValues<T>());

    /// <summary>
    /// Letter case does not matter. A text that names no value, such as a number, gives the first one, unless the caller wants to
    /// know.
    /// </summary>
    public static T ParseEnum<T>(string text, bool safe = true) where T : struct, Enum
    {
        var place = Array.FindIndex(Enum.GetNames<T>(), name => name.Equals(text, StringComparison.OrdinalIgnoreCase));
        if (place >= 0)
            return Enum.GetValues<T>()[place];
        return safe ? GetDefaultEnum<T>() : throw new FormatException($"'{text}' is no {typeof(T).Name}.");
    }
}
