using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface;

/// <summary>Fades everything on its node and below as one, and takes it out of play.</summary>
public sealed class CanvasGroup : Component, IFading
{
    public float Alpha { get; set; } = 1;

    /// <summary>False switches off all controls below. They look the same, so a screen may be locked for a moment.</summary>
    public bool IsInteractable { get; set; } = true;

    /// <summary>False lets fingers through to what lies below.</summary>
    public bool BlocksPointers { get; set; } = true;

    /// <summary>Whether no group on a node or above it forbids to use it.</summary>
    public static bool Allows(Node node)
    {
        for (var above = node; above != null; above = above.Parent)
        {
            if (above.Find<CanvasGroup>() is { IsRunning: true, IsInteractable: false })
                return false;
        }

        return true;
    }
}

/// <summary>Fades its node with everything below.</summary>
internal interface IFading
{
    float Alpha { get; }
}
