using Pelmora.Engine.Animation;

namespace Pelmora.Navigation.Studio;

/// <summary>
/// A copy of one of the world's landmarks that only looks like it. What the real one does and says belongs to its district.
/// </summary>
public sealed class Miniature : Component
{
    private const float MinorShareOfScreen = 0.08f;

    [NamesLandmark] public required string Of { get; set; }

    protected override void OnCreated()
    {
        if (Assets.Current.Find<Template>(Of) is not { } landmark)
            return;

        // Below a node that is switched off nothing wakes.
        var stand = new Node("Stand", Node) { IsSwitchedOn = false };
        foreach (var part in landmark.Spawn(stand).SelfAndDescendants().SelectMany(node => node.Components).ToArray())
        {
            if (part is not (Drawable or Look or ClipPlayer or IdleSpinner or WorldCanvas))
                part.Destroy();
        }

        stand.IsSwitchedOn = true;
    }

    /// <summary>Knobs and beads that were made for the real one's size are only a few pixels here.</summary>
    protected override void OnStart()
    {
        if (Camera.Main is not { } camera)
            return;
        foreach (var model in Node.FindAll<Model>())
        {
            var seen = camera.WorldToViewport(model.Bounds.Max) - camera.WorldToViewport(model.Bounds.Min);
            model.IsMinor = MathF.Max(MathF.Abs(seen.X), MathF.Abs(seen.Y)) < MinorShareOfScreen;
        }
    }
}

/// <summary>A template of which only the looks come into the scene, and none of its sounds.</summary>
public sealed class NamesLandmarkAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        Assets.Current.Has<Template>(name) ? null : $"no landmark '{name}'";
}
