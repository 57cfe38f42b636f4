using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Effects;

/// <summary>Switches on what a template keeps still until it stands in a scene.</summary>
public sealed class LocalToSceneActivator : Component
{
    public IReadOnlyList<Node> SceneObjects { get; set; } = [];

    /// <summary>Nodes whose animators begin to play.</summary>
    public IReadOnlyList<Node> Animators { get; set; } = [];

    protected override void OnStart()
    {
        foreach (var node in SceneObjects)
            node.IsSwitchedOn = true;
        foreach (var node in Animators)
            node.Find<Animator>()?.Enabled = true;
    }
}
