/*
 * Sends the FloorWalker of its node to random spots around its starting place, rests, and sets out
 * again. OnStart looks up the walker and the animator and runs Stroll, which chooses the goals
 * step by step, while Update turns the node and sets the animator's speed from the walker's
 * velocity. The node needs a FloorWalker; an Animator may be missing.
 */
using System.Numerics;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Testing;

/// <summary>Walks about near the place where it began, with a rest now and then.</summary>
public sealed class Stroller : Component
{
    private FloorWalker? _walker;
    private Animator? _animator;

    /// <summary>How far it goes from its first place.</summary>
    public float Reach { get; set; } = 2.5f;

    protected override void OnStart()
    {
        _walker = Node.Get<FloorWalker>();
        _animator = Node.FindInChildren<Animator>();
        Run(Stroll(_walker));
    }

    protected override void Update()
    {
        // Without the height, a slope neither tilts the figure nor adds to its speed. Below a
        // speed of 0.1, whose square is 0.01, it keeps its facing, as so short a vector gives no
        // reliable direction.
        var way = _walker!.Velocity with { Y = 0 };
        _animator?.SetFloat("Speed", way.Length());
        if (way.LengthSquared() > 0.01f)
            Node.Rotation = Quaternion.Slerp(Node.Rotation, Angles.Facing(way, Vector3.UnitY), 0.12f);
    }

    private IEnumerator<Step> Stroll(FloorWalker walker)
    {
        // Far enough apart to see everybody.
        const float room = 1.3f;
        // Read once, so the goals stay around the first place and do not drift with the walker.
        var home = Node.Position;
        var chance = App.Current.Get<Chance>();
        while (true)
        {
            var place = home + new Vector3(chance.Range(-Reach, Reach), 0, chance.Range(-Reach, Reach));
            if (FloorMap.Current.Nearest(place, Reach) is not { } floor || SceneTree.Current.FindAll<FloorWalker>().Any(other =>
                other != walker && (Vector3.Distance(other.Destination, floor) < room || Vector3.Distance(other.Node.Position, floor) < room)))
            {
                // Waits a frame before the next try; otherwise the loop would never give control
                // back while no spot is free.
                yield return Step.NextFrame;
                continue;
            }

            walker.GoTo(floor);
            yield return Step.Until(() => !walker.HasPath);
            yield return Step.Seconds(chance.Range(0.5f, 3));
        }
    }
}
