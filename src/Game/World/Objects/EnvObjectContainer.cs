namespace Pelmora.World.Objects;

/// <summary>Marks the root of a template that a map can place.</summary>
public sealed class EnvObjectContainer : Component
{
    /// <summary>Saved habitats know the template by it.</summary>
    public string ID { get; set; } = "";

    /// <summary>Without the digits at its end.</summary>
    public static string RemoveNumbers(string text) => text.TrimEnd("0123456789".ToCharArray());
}
