namespace Pelmora.World.Characters;

/// <summary>What decides how a character spends its day. It sits on the character or above it, and moves its own node.</summary>
public interface ICharacterBrain
{
    Node Node { get; }
    bool IsEnabled { get; }

    /// <summary>On its way to something that has called it.</summary>
    bool IsAttracted { get; }

    /// <summary>In the hands of the child.</summary>
    bool IsDragging { get; }

    /// <summary>Stops where it is, or goes on with its day.</summary>
    void SetEnabled(bool enabled);
}
